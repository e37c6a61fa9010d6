using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>What a lesson says, and what it points at.</summary>
/// <param name="Event">What is reported once the player has followed it.</param>
/// <param name="Name">The footballer whom the text names.</param>
sealed record Hint(LocalizedString Text, SceneObject Target, string Event = "", string? Name = null);

/// <summary>The hints of one control: the one that stays until the player has acted, and those that he has to confirm.</summary>
sealed class Hints(Component owner)
{
    TooltipHandle? _handle;

    /// <summary>There is none outside the game.</summary>
    public ITooltipService? Service { get; set; }

    /// <summary>On the pitch a bubble stands away from the halfway line, where the ball and the duels are.</summary>
    public TooltipPositioningType Side { get; set; }

    public void Clear()
    {
        _handle?.Clear();
        _handle = null;
    }

    /// <summary>Puts this hint, or none, in the place of the control's last one.</summary>
    public void Show(Hint? hint)
    {
        Clear();
        if (hint != null)
            _handle = Create(hint)?.Show();
    }

    /// <summary>Shows them one after the other, each until it is confirmed.</summary>
    public async Task Block(params Hint[] hints)
    {
        foreach (var hint in hints)
            if (Create(hint) is { } tooltip)
                await tooltip.Block().WaitAsync(owner.Destroyed);
    }

    Tooltip? Create(Hint hint)
    {
        var arguments = hint.Name == null ? null : Values(("Name", hint.Name.EscapeMarkup()));
        return Service?.CreateTooltip(hint.Text, hint.Event, arguments, Side).WithTarget(hint.Target);
    }
}
