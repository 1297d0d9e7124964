using BenchmarkDotNet.Running;
using Harbour.Speed;

// dotnet run -c Release --project tests/Speed -- --filter '*'
BenchmarkSwitcher.FromAssembly(typeof(WidgetSpeed).Assembly).Run(args);
