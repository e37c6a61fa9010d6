using System.Diagnostics;
using Xunit;

namespace Fieldmark;

/// <summary>A folder that was played in, copied once for each file in it and each way to damage that.</summary>
static class DamagedFolder
{
    static readonly string[] Ways = ["altered", "altered early", "halved", "emptied", "gone", "unreadable"];

    /// <summary>Runs a test that is explicit in a program of its own, in which an administrator can't read everything either.</summary>
    public static async Task Run(string test)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!);
        if (OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess)
            start = new("setpriv", ["--bounding-set=-dac_override,-dac_read_search", start.FileName]);
        foreach (var argument in (string[])["-noLogo", "-noColor", "-explicit", "only", "-method", $"*.{test}"])
            start.ArgumentList.Add(argument);
        start.RedirectStandardOutput = true;
        using var process = Process.Start(start)!;
        var said = await process.StandardOutput.ReadToEndAsync();
        await process.WaitForExitAsync();
        Assert.True(process.ExitCode == 0 && said.Contains("Total: 1", StringComparison.Ordinal), said);
    }

    /// <summary>Hands each damaged copy to <paramref name="check"/>, which answers what is wrong, if anything.</summary>
    public static async Task Check(IEnumerable<string> folders, Func<string, string, Task<string?>> check)
    {
        var rows =
            from folder in folders
            from file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
            from way in Ways
            // Some files only say by being there that a program runs.
            where way is "gone" or "unreadable" || new FileInfo(file).Length > 0
            select (folder, file: Path.GetRelativePath(folder, file), way);
        var faults = new List<string>();
        await Parallel.ForEachAsync(rows.ToList(), async (row, _) =>
        {
            var name = $"{Path.GetFileName(row.folder)}, {row.file} {row.way}";
            var copy = $"{row.folder}-{row.file.Replace('/', '-')}-{row.way}";
            string? fault;
            try
            {
                Copy(row.folder, copy);
                Damage(Path.Join(copy, row.file), row.way);
                fault = await check(copy, Path.GetFileName(row.folder));
                Directory.Delete(copy, true);
            }
            catch (Exception failure)
            {
                fault = $"{failure.GetType().Name}: {failure.Message}";
            }
            if (fault != null)
                lock (faults)
                    faults.Add($"{name}: {fault}");
        });
        Assert.True(faults.Count == 0, string.Join('\n', faults.Order()));
    }

    /// <summary>While a program uses the folder, that is what a kill would leave.</summary>
    public static void Copy(string from, string to)
    {
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            byte[] content;
            try
            {
                content = File.ReadAllBytes(file);
            }
            catch (FileNotFoundException)
            {
                // The program has just finished writing it, and given it its real name.
                continue;
            }
            catch (IOException)
            {
                // What only the program itself can open holds nothing, or is being written.
                content = [];
            }
            var copy = Path.Join(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.WriteAllBytes(copy, content);
            File.SetLastWriteTimeUtc(copy, File.GetLastWriteTimeUtc(file));
        }
    }

    static void Damage(string file, string way)
    {
        var (bytes, date) = (File.ReadAllBytes(file), File.GetLastWriteTimeUtc(file));
        switch (way)
        {
            case "gone":
                File.Delete(file);
                return;
            case "unreadable" when OperatingSystem.IsWindows():
                return;
            case "unreadable":
                File.SetUnixFileMode(file, UnixFileMode.None);
                Assert.Throws<UnauthorizedAccessException>(() => File.ReadAllBytes(file));
                return;
            case "halved": bytes = bytes[..(bytes.Length / 2)]; break;
            case "emptied": bytes = []; break;
            default: bytes[way == "altered" ? bytes.Length / 2 : Math.Min(30, bytes.Length - 1)] ^= 0x15; break;
        }
        File.WriteAllBytes(file, bytes);
        File.SetLastWriteTimeUtc(file, date);
    }
}
