using System.Diagnostics;
using System.Reflection;
using Fieldmark.Engine.Drawing;
using Xunit;

namespace Fieldmark.Desktop.Tests;

/// <summary>Starts the program that players start, and looks at what they would see of it from outside.</summary>
public sealed class ProgramTests : IDisposable
{
    static readonly string Program = typeof(ProgramTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(data => data.Key == "Program").Value!;

    readonly string _folder = Directory.CreateTempSubdirectory("fieldmark-program-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_picture_shows_the_stage_and_leaves_the_players_own_game_alone()
    {
        var file = Path.Combine(_folder, "new", "stage.png");
        var (code, said) = Run(["--picture", file, "--seconds", "0.5"]);
        Assert.Equal((0, ""), (code, said));
        using var picture = PictureReader.Decode(File.ReadAllBytes(file));
        using var pixels = picture.PeekPixels();
        Assert.Equal((1080, 1920), (picture.Width, picture.Height));
        Assert.True(Enumerable.Range(0, 192).Select(y => pixels.GetPixelColor(540, y * 10)).Distinct().Count() > 5);
        Assert.False(Directory.Exists(Path.Combine(_folder, "home")));
    }

    [Fact]
    public void A_route_opens_for_somebody_rich_without_a_question()
    {
        var file = Path.Combine(_folder, "home.png");
        var (code, said) = Run(["--picture", file, "--seconds", "0", "--route", "/frontend", "--player", "rich", "--log"]);
        Assert.True(code == 0, said);
        Assert.Contains("The home screen is there.", said);
    }

    [Theory]
    [InlineData(2, "--colour is unknown.", "--colour", "red")]
    [InlineData(2, "--seconds needs a value.", "--seconds")]
    [InlineData(2, "--seconds needs a number from 0 to 3600, not NaN.", "--seconds", "NaN")]
    [InlineData(2, "--player is new or rich, not poor.", "--player", "poor")]
    [InlineData(2, "--backend needs HOST:PORT:PORT, not ../x:1:2.", "--backend", "../x:1:2")]
    [InlineData(1, "The picture could not be saved", "--picture", "/dev/null/stage.png", "--scene", "settings", "--seconds", "0")]
    public void A_wrong_command_says_what_is_wrong(int code, string sentence, params string[] arguments)
    {
        var (ended, said) = Run(arguments);
        Assert.StartsWith(sentence, said);
        Assert.Equal(code, ended);
    }

    [Fact]
    public void Without_graphics_the_program_ends_with_one_sentence()
    {
        var (code, said) = Run([], ("SDL_EGL_LIBRARY", "/nowhere"), ("SDL_OPENGL_LIBRARY", "/nowhere"));
        Assert.Equal(1, code);
        Assert.Single(said.Trim().Split('\n'));
        Assert.StartsWith("Fieldmark ", said);
    }

    [Fact]
    public void The_end_of_the_session_ends_the_game_in_good_order()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        using var process = Start(["--log"]);
        while (process.StandardError.ReadLine() is { } line && !line.Contains("The window is open", StringComparison.Ordinal)) { }
        // The signal may come before the game is whole.
        Process.Start("kill", ["-TERM", $"{process.Id}"]).WaitForExit();
        Assert.True(process.WaitForExit(15000));
        Assert.Equal(0, process.ExitCode);
    }

    (int Code, string Said) Run(string[] arguments, params (string Name, string Value)[] environment)
    {
        using var process = Start(arguments, environment);
        var said = process.StandardError.ReadToEndAsync();
        if (!process.WaitForExit(60000))
        {
            process.Kill();
            Assert.Fail("The program did not end.");
        }
        return (process.ExitCode, said.Result);
    }

    Process Start(string[] arguments, params (string Name, string Value)[] environment)
    {
        var start = new ProcessStartInfo(Program, arguments) { RedirectStandardError = true };
        foreach (var (name, value) in (ReadOnlySpan<(string, string)>)[("SDL_VIDEODRIVER", "offscreen"), ("SDL_AUDIODRIVER", "dummy"), ("XDG_DATA_HOME", Path.Combine(_folder, "home")), .. environment])
            start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
