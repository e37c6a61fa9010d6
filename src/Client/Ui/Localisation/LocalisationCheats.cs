/*
 * Draws a developer menu entry that switches the language of the running game. Render is
 * immediate-mode code: a button is drawn and its press answered in the same call, and only _isOpen
 * lasts between calls.
 */
using Fieldmark.Client.Kit.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.Ui.Localisation;

/// <summary>Another language at once, from the developer menu.</summary>
static class LocalisationCheats
{
    [CheatGUI("Game")]
    static ICheatAction ChangeLanguage(Runtime runtime) => new LanguageViewer(runtime.Texts);

    sealed class LanguageViewer(Texts texts) : ICheatAction
    {
        bool _isOpen;

        public void Render()
        {
            if (ImGui.Button("Change Language"))
                _isOpen = !_isOpen;
            if (!_isOpen)
                return;
            if (ImGui.Button("Cancel"))
                _isOpen = false;
            if (ImGui.Button("System"))
                Select(texts.DeviceLocale);
            // ImGui tells buttons apart by their label, so the codes must differ from one another
            // and from the labels above.
            foreach (var locale in texts.Locales)
                if (ImGui.Button(locale.Code))
                    Select(locale);
        }

        public void Dispose() { }

        void Select(Locale? locale)
        {
            texts.Selected = locale;
            _isOpen = false;
        }
    }
}
