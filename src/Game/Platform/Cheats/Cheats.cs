/*
 * Holds developer menu entries for restarting the game, changing the speed of time, raising errors
 * on purpose and switching the backend. The attributes give the entries their menu names, and the
 * methods take the services they need as parameters. Most draw their controls directly, but the
 * backend entry returns an Environments object, because it keeps subscriptions and the values they
 * deliver between renderings until it is disposed.
 */
using Fieldmark.Game.App;
using Fieldmark.Game.App.Configuration;
using Fieldmark.Game.App.Data;
using Fieldmark.Game.Errors;
using Fieldmark.Game.Network;
using Grpc.Core;
using ImGuiNET;

namespace Fieldmark.Game.Platform.Cheats;

/// <summary>The entries that belong to the game as a whole.</summary>
static class Cheats
{
    const string ReportingTest = "The client error reporting wanted to be tested!";

    [CheatAction("Game/Restart Game")]
    static void RestartGame(GameClient game) => game.Restart();

    [CheatGUI("Time")]
    static void TimeGUI(Runtime runtime)
    {
        // The slider works on the power of ten, so slow and fast get equal room: -2 is 0.01x, 0 is
        // 1x and 2 is 100x. Its label shows the scale itself, not the power.
        var power = MathF.Log10(runtime.Time.Scale);
        if (ImGui.Button("1x"))
            runtime.Time.Scale = 1;
        ImGui.SameLine();
        ImGui.SetNextItemWidth(-1);
        if (ImGui.SliderFloat("##scale", ref power, -2, 2, $"{runtime.Time.Scale:0.##}x"))
            runtime.Time.Scale = MathF.Pow(10, power);
    }

    [CheatGUI("Simulate Error")]
    static void SimulateErrorGUI(IErrorService errorService, ErrorCodeMapping errorCodeMapping)
    {
        // No row has this code, nor ever will.
        if (WideButton("Unknown Error"))
            errorService.ReportException(new RequestException("") { ErrorCode = "okearngfpiasehrfig" });
        // One button for each row of the mapping, so a known code can be raised without the
        // failure behind it.
        foreach (var info in errorCodeMapping.ErrorInfoList)
            if (WideButton(info.ErrorCode))
                errorService.ReportException(new RequestException("") { ErrorCode = info.ErrorCode });
    }

    [CheatGUI("Client Error Reporting")]
    static void ClientErrorReporting(IErrorService errorService, IGameLogger logger)
    {
        // This one takes the path of a real error through the error service, while the next goes
        // straight to the logger.
        if (WideButton("Generate Test Error"))
            errorService.ReportException(new ClientException("test_exception", ReportingTest));
        if (WideButton("Send Test Error"))
            logger.Exception(new RequestException(ReportingTest) { ResponseStatus = StatusCode.Unknown, ErrorCode = "ClientErrorReportingTestError" });
    }

    [CheatGUI("Change Environment")]
    static ICheatAction ChangeEnvironment(ILocalGameDataService data, IConfigService config, IRequestAuthentication authentication, GameClient game, IGameLogger logger) =>
        new Environments(data, config, authentication, game, logger);

    /// <summary>
    /// A width of -1 stretches the button to the right edge, and a height of 0 leaves it at the
    /// default.
    /// </summary>
    internal static bool WideButton(string label) => ImGui.Button(label, new Vector2(-1, 0));

    /// <summary>The backends to choose from.</summary>
    sealed class Environments : ICheatAction
    {
        readonly ILocalGameDataService _data;
        readonly IRequestAuthentication _authentication;
        readonly GameClient _game;
        readonly IGameLogger _logger;
        readonly IDisposable _cluster, _clusters;
        string? _currentCluster;
        string[] _clusterOptions = [];

        public Environments(ILocalGameDataService data, IConfigService config, IRequestAuthentication authentication, GameClient game, IGameLogger logger)
        {
            (_data, _authentication, _game, _logger) = (data, authentication, game, logger);
            // Both subscriptions only store the latest value, which Render reads when it draws.
            // Until clusters arrive the list is empty and no buttons appear.
            _cluster = data.OnChanged.Subscribe(record => _currentCluster = record?.Cluster);
            _clusters = ClustersConfiguration.FromConfigService(config).Subscribe(clusters => _clusterOptions = [.. clusters.Clusters.Keys]);
        }

        public void Render()
        {
            ImGui.TextWrapped($"Current Environment: {_currentCluster}");
            foreach (var name in _clusterOptions)
            {
                if (!WideButton(name))
                    continue;
                // The other backend must not be shown what opens this one.
                _authentication.ClearRefreshToken();
                _data.SetCluster(name);
                // The restart waits for the save to report back, so the new choice is stored
                // before the game starts again. If saving fails, the error is logged and no
                // restart follows, though the refresh token has been cleared by then.
                _data.Save().Subscribe(_ => _game.Restart(), _logger.Exception);
            }
        }

        /// <summary>
        /// Ends both subscriptions, which would otherwise go on updating a menu entry that is no
        /// longer drawn.
        /// </summary>
        public void Dispose()
        {
            _cluster.Dispose();
            _clusters.Dispose();
        }
    }
}
