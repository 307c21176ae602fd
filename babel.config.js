module.exports = (api) => ({
  presets: ['babel-preset-expo'],
  // In the app, Metro runs a file only when it is first used. Tests do the same with what a feature's index names,
  // or each test that needs the list of kinds would load every screen.
  overrides: api.env('test')
    ? [
        {
          test: /src[\\/]features[\\/][^\\/]+[\\/]index\.ts$/,
          plugins: [['@babel/plugin-transform-modules-commonjs', { lazy: () => true }]],
        },
      ]
    : [],
});
