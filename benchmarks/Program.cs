using System.Diagnostics;
using Fieldmark.Bench;

// Each benchmark runs in a process of its own, so that none inherits what another has loaded, compiled or left behind.
if (args is ["--only", var name])
{
    Benchmark.All.Single(benchmark => benchmark.Names[0] == name).Run();
    return 0;
}

var chosen = Benchmark.All.Where(benchmark => args.Length == 0 || benchmark.Names.Intersect(args).Any()).ToList();
if (args.Except(Benchmark.All.SelectMany(benchmark => benchmark.Names)).FirstOrDefault() is { } unknown)
{
    Console.Error.WriteLine($"There is no benchmark {unknown}. There are: {string.Join(", ", Benchmark.All.SelectMany(b => b.Names))}");
    return 2;
}

using var turn = Machine.TakeTurn();
Machine.WarnWhenBusy();
var failed = false;
foreach (var benchmark in chosen)
{
    using var process = Process.Start(Environment.ProcessPath!, ["--only", benchmark.Names[0]]);
    process.WaitForExit();
    if (process.ExitCode == 0)
        continue;
    Console.Error.WriteLine($"{benchmark.Names[0]} failed.");
    failed = true;
}
return failed ? 1 : 0;
