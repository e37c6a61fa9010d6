namespace Fieldmark.Game.Match.Prompts;

/// <summary>Fades a prompt in and out. On its way out it lets the pointer through.</summary>
sealed class Fade : Component
{
    readonly Layer _layer;
    readonly Glide _shown;

    public Fade()
    {
        _layer = this.Hidden().With(new Layer { Alpha = 0 });
        _shown = new Glide(this, shown => (_layer.Alpha, Object.Active) = (shown, shown > 0));
    }

    public bool IsShown
    {
        get;
        set
        {
            if (field == value)
                return;
            field = _layer.BlocksPointer = value;
            Object.Active = true;
            _shown.To(value ? 1 : 0, value ? Client.Kit.Popup.EnterSeconds : Client.Kit.Popup.LeaveSeconds).RunOn();
        }
    }
}
