using System.Globalization;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Engine.Sound;

namespace Fieldmark.Game.Match.Cards;

/// <summary>An ability on a disc: dark while it is off, bright when ready, ringed when it can be used, yellow at work.</summary>
public sealed class AbilityIconViewModel : ModelView<AbilityIconModel>
{
    static readonly Clip<SceneObject> Triggered = new Clip<SceneObject>("Triggered", 0.4f)
        .Track(static (disc, scale) => disc.Scaled(scale), (0, 1f), (0.12f, 1.45f, Ease.Out), (0.4f, 1f, Ease.InOut));

    readonly Box _disc, _numberBadge;
    readonly Shape _sign;
    readonly Label _numberText;
    readonly ClipPlayer _animator;
    readonly Glide _scale;
    AbilityActiveType _previousActiveType = AbilityActiveType.Inactive;
    bool _isLost;

    public AbilityIconViewModel(float size)
    {
        // On the far side of the pitch a smaller number could not be read.
        var badge = Math.Max(40, size * 0.42f);
        _sign = Icon("question", size).Centred(size * 0.62f, size * 0.62f);
        _numberText = Plain("", Letters.Dela(badge * 0.8f, Palette.Ink), TextAlign.Centre);
        // Low enough for the ball to leave it free.
        _numberBadge = new Box { Colour = Palette.Chalk, Radius = badge }.Centred(badge, badge, 0.92f, 0.8f).Children(_numberText);
        _disc = new Box { Radius = size }.Children(_sign, _numberBadge);
        _animator = new ClipPlayer(_disc.Object, Triggered);
        _scale = new Glide(this, Grow, 1);
        this.Sized(size, size).And(_animator).Children(_disc);
    }

    /// <summary>Colours that take the place of those for the ability's state.</summary>
    public (SKColor Disc, SKColor Sign)? Colours { get; set; }

    public SoundId? AbilityIconTriggeredAudioEvent { get; init; } = AudioIds.EVENTS.UI_CARD_EXPAND_SMALL;

    public Task PlayAbilityGainAnimation()
    {
        (_isLost, _previousActiveType) = (false, AbilityActiveType.Inactive);
        _scale.Set(0);
        return _scale.To(1, 0.25f, Ease.Spring);
    }

    public Task PlayAbilityLossAnimation()
    {
        _isLost = true;
        return _scale.To(0, 0.2f, Ease.In);
    }

    protected override void Show(AbilityIconModel model)
    {
        var definition = AbilityIconDefinition.AbilityTypeToAbilityIconDefinitionMapping.GetDataForId(model.Type);
        _sign.Path = Art.Icons.Path(definition.Icon);
        (_disc.Colour, _sign.Colour) = Colours ?? definition.ColoursFor(model.ActiveType);
        // Without an edge a yellow disc would be lost on a yellow card.
        (_disc.Edge, _disc.EdgeColour) =
            model.CanActivate && Colours == null ? (5, Palette.Go) : (_disc.Colour == Palette.Lamp ? 3 : 0, Palette.Ink);
        _numberBadge.Object.Active = model.Number != null;
        _numberBadge.Colour = _disc.Colour == Palette.Lamp ? Palette.Chalk : Palette.Lamp;
        _numberText.Text = model.Number?.ToString(CultureInfo.InvariantCulture) ?? "";

        if (model.ActiveType == AbilityActiveType.Active && _previousActiveType != AbilityActiveType.Active && IsLive)
        {
            _animator.Play(Triggered).RunOn();
            this.PostSound(AbilityIconTriggeredAudioEvent);
        }
        _previousActiveType = model.ActiveType;
    }

    // The list hides a sign that it no longer needs at once; this one stays until it has shrunk away.
    void Grow(float scale)
    {
        this.Scaled(scale);
        if (_isLost)
            Object.Active = scale > 0;
    }
}
