using BenchmarkDotNet.Running;

// dotnet run -c Release --project tests/Speed -- --filter '*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
