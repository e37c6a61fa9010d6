using System.Globalization;
using Fieldmark.Client.Network;
using Fieldmark.Game.App;

namespace Fieldmark.Desktop;

/// <summary>What the player, or a developer in a hurry, typed after the program's name.</summary>
/// <param name="Picture">File to save a picture of the stage to; the game then runs without a screen and ends.</param>
/// <param name="Seconds">Game time before that picture.</param>
/// <param name="Route">Screen to open once the game has started.</param>
/// <param name="Player">"new" for somebody who has just begun, "rich" for a full collection; none for this machine's own player.</param>
/// <param name="Scene">A scene to try something out, instead of the game.</param>
/// <param name="Log">Whether to tell what the game does, also without "debug".</param>
/// <param name="Backend">A backend that runs elsewhere, instead of one of the game's own.</param>
sealed record Arguments(
    string? Picture = null, double Seconds = 1, string? Route = null, string? Player = null, string? Scene = null, bool Log = false,
    BackendAddress? Backend = null)
{
    public const string Usage = """
        Usage: play [--picture FILE [--seconds N]] [--route URL] [--player new|rich] [--scene NAME] [--backend ADDRESS] [--log]
          --picture FILE     run without a screen, save what is on the stage as a PNG and quit
          --seconds N        this much game time after the screen has opened (1)
          --route URL        open this screen, for example /frontend
          --player WHO       play as somebody new or rich, without touching your own game
          --scene NAME       try out widgets instead of the game; a wrong name lists the right ones
          --backend ADDRESS  play on a backend that runs alone; it prints its HOST:PORT:PORT
          --log              tell what the game does
        """;

    /// <summary>Throws a <see cref="FormatException"/> with one sentence for whoever typed it.</summary>
    public static Arguments Parse(string[] args)
    {
        var result = new Arguments();
        for (var i = 0; i < args.Length; i++)
        {
            var name = args[i];
            result = name switch
            {
                "--log" => result with { Log = true },
                "--picture" => result with { Picture = Value() },
                "--seconds" => result with
                {
                    Seconds = double.TryParse(Value(), NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds)
                        && seconds is >= 0 and <= 3600
                        ? seconds
                        : throw new FormatException($"--seconds needs a number from 0 to 3600, not {args[i]}."),
                },
                "--route" => result with { Route = Value() },
                "--player" => result with
                {
                    Player = Value() is "new" or "rich" ? args[i] : throw new FormatException($"--player is new or rich, not {args[i]}."),
                },
                "--backend" => result with
                {
                    Backend = BackendAddress.Parse(Value()) ?? throw new FormatException($"--backend needs HOST:PORT:PORT, not {args[i]}."),
                },
                "--scene" => result with
                {
                    Scene = TestScenes.All.ContainsKey(Value())
                        ? args[i]
                        : throw new FormatException($"There is no scene {args[i]}, but {string.Join(", ", TestScenes.All.Keys)}."),
                },
                _ => throw new FormatException($"{name} is unknown."),
            };

            string Value() => ++i < args.Length && args[i].Length > 0 ? args[i] : throw new FormatException($"{name} needs a value.");
        }
        return result;
    }
}
