/*
 * Lets a developer step through the manager's dialogues and play one. Dialogues keeps the latest
 * ids from the manager's stream until it is disposed, and Render draws from that list and passes
 * the chosen id to ShowManager.
 */
using Fieldmark.Client.Kit.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.PlayerState;

/// <summary>Every dialogue of the manager, in the developer menu.</summary>
static class ManagerCheats
{
    /// <summary>
    /// Static, so the choice outlasts the Dialogues object that is created for the menu.
    /// </summary>
    static int _selected;

    [CheatGUI("Manager")]
    static ICheatAction CheatGUI(CheatMenu cheatMenu, IManagerService managerService) => new Dialogues(cheatMenu, managerService);

    sealed class Dialogues : ICheatAction
    {
        readonly CheatMenu _menu;
        readonly IManagerService _manager;
        readonly IDisposable _subscription;
        IReadOnlyList<string> _options = [];

        public Dialogues(CheatMenu menu, IManagerService manager)
        {
            (_menu, _manager) = (menu, manager);
            _subscription = manager.SequenceIds.Subscribe(ids => _options = ids);
        }

        public void Render()
        {
            if (_options.Count == 0)
            {
                ImGui.Text("NO OPTIONS");
                return;
            }
            if (ImGui.Button("<"))
                _selected--;
            ImGui.SameLine();
            var play = ImGui.Button("Play");
            ImGui.SameLine();
            if (ImGui.Button(">"))
                _selected++;
            // Either button may have left the range, and so may a new, shorter list: of three
            // options, 3 becomes 2 again. An empty list must have returned before this, because
            // Clamp throws when the maximum is -1.
            _selected = Math.Clamp(_selected, 0, _options.Count - 1);
            ImGui.Text(_options[_selected]);
            if (!play)
                return;
            _menu.Enabled = false;
            _manager.ShowManager(_options[_selected], "");
        }

        public void Dispose() => _subscription.Dispose();
    }
}
