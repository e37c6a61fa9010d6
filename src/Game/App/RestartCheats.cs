/*
 * Puts two entries in the developer menu: one restarts the client at once, the other lists the
 * configured clusters and moves the game to the one pressed. Two subscriptions keep the current
 * cluster and the choices up to date, and drawing only reads those fields. A press clears the
 * refresh token, stores the new cluster and restarts through GameClient once the save has
 * answered.
 */
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Network;
using Fieldmark.Client.Platform;
using Fieldmark.Client.PlayerState.Saved;
using ImGuiNET;

namespace Fieldmark.Game.App;

/// <summary>The entries of the developer menu that begin the whole game anew.</summary>
static class RestartCheats
{
    [CheatAction("Game/Restart Game")]
    static void RestartGame(GameClient game) => game.Restart();

    [CheatGUI("Change Environment")]
    static ICheatAction ChangeEnvironment(
        ILocalGameDataService data, IConfigService config, IRequestAuthentication authentication, GameClient game, IGameLogger logger) =>
        new Environments(data, config, authentication, game, logger);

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

        public Environments(
            ILocalGameDataService data, IConfigService config, IRequestAuthentication authentication, GameClient game, IGameLogger logger)
        {
            (_data, _authentication, _game, _logger) = (data, authentication, game, logger);
            _cluster = data.OnChanged.Subscribe(record => _currentCluster = record?.Cluster);
            _clusters = ClustersConfiguration.FromConfigService(config)
                .Subscribe(clusters => _clusterOptions = [.. clusters.Clusters.Keys]);
        }

        public void Render()
        {
            ImGui.TextWrapped($"Current Environment: {_currentCluster}");
            // Runs on every draw, and the steps below follow only when WideButton returns true for
            // that name.
            foreach (var name in _clusterOptions)
            {
                if (!Cheats.WideButton(name))
                    continue;
                // The other backend must not be shown what opens this one.
                _authentication.ClearRefreshToken();
                _data.SetCluster(name);
                // Restart keeps only what is saved, so it waits for the save to yield. If the save
                // fails, the error is logged and no restart follows.
                _data.Save().Subscribe(_ => _game.Restart(), _logger.Exception);
            }
        }

        /// <summary>
        /// Ends both subscriptions, which would otherwise go on writing to this object.
        /// </summary>
        public void Dispose()
        {
            _cluster.Dispose();
            _clusters.Dispose();
        }
    }
}
