/*
 * Runs the chosen benchmarks, or all of them without arguments, and prints the smallest value of
 * each figure over its rounds. Every round starts this same program again with "--only", and the
 * parent parses what that child prints. The exit code is 0 for success, 1 when a round failed and
 * 2 for an unknown name.
 */
using System.Diagnostics;
using System.Globalization;
using Fieldmark.Bench;

// Each benchmark runs in a process of its own, so that none inherits what another has loaded, compiled or left behind.
if (args is ["--only", var name])
{
    Benchmark.All.Single(benchmark => benchmark.Names[0] == name).Run();
    return 0;
}

// One matching name is enough to run a benchmark, and all its figures are printed then.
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
    var rounds = Enumerable.Range(0, benchmark.Rounds).Select(_ => Run(benchmark)).ToList();
    // A failed round is null; the figures of the other rounds are still printed.
    failed |= rounds.Contains(null);
    foreach (var figure in rounds.OfType<List<Figure>>().SelectMany(round => round).GroupBy(figure => figure.Name))
        Console.WriteLine(figure.MinBy(round => round.Value)!.Line);
}
return failed ? 1 : 0;

static List<Figure>? Run(Benchmark benchmark)
{
    using var process = Process.Start(
        new ProcessStartInfo(Environment.ProcessPath!, ["--only", benchmark.Names[0]]) { RedirectStandardOutput = true })!;
    var figures = new List<Figure>();
    // Reading to the end comes before waiting, since a child blocked on a full pipe would never
    // exit.
    while (process.StandardOutput.ReadLine() is { } line)
        figures.Add(new(line));
    process.WaitForExit();
    if (process.ExitCode == 0)
        return figures;
    Console.Error.WriteLine($"{benchmark.Names[0]} failed.");
    return null;
}

/// <summary>A line as <see cref="Measure.Report"/> prints it.</summary>
sealed record Figure(string Line)
{
    public string Name => Line.Split(' ')[0];

    public double Value => double.Parse(Line.Split(' ')[1], CultureInfo.InvariantCulture);
}
