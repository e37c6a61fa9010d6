using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.PlayerState;

/// <summary>Writes a layer of the configuration that switches buttons of the home screen.</summary>
static class ButtonLayer
{
    public static JToken Of(params (string Key, bool Highlight, bool Disabled)[] states)
    {
        var buttons = new JObject();
        foreach (var (key, highlight, disabled) in states)
            buttons[key] = new JObject { ["highlight"] = highlight, ["disabled"] = disabled };
        return new JObject { ["frontend"] = new JObject { ["buttons"] = buttons } };
    }
}
