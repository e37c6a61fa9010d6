using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Rewards.Card;

/// <summary>
/// A reward on a card that can be turned over: the player's card back on one side, a footballer or an item on the other. It has the
/// size of a printed card and is scaled to its place.
/// </summary>
public sealed class GachaCardViewModel : ModelView<GachaCardModel>
{
    /// <summary>How far the shadow falls, and how far it reaches beyond the card.</summary>
    const float ShadowDrop = 30, ShadowReach = 60;

    /// <summary>One small picture that all cards share: what is blurred needs no more.</summary>
    static readonly Lazy<SKImage> Shadow = new(DrawShadow);

    /// <summary>Seconds after which a picture that hasn't arrived is drawn here instead.</summary>
    const float Patience = 1.5f;

    readonly FullCardViewModel _playerCardFront = new();
    readonly BundleRewardImageViewModel _itemImage = new();
    readonly DownloadedMaterialTexture _cardBack = new();
    readonly Label _headingText = Plain("", Letters.Dela(62), TextAlign.Centre);
    readonly Label _subheadingText = Plain("", Letters.Dela(72, Palette.Lamp), TextAlign.Centre);
    readonly RawImage _shadow = new() { Picture = Shadow.Value };
    readonly SceneObject _itemCardFront, _sides;

    /// <summary>The front is only ever veiled: switched off, it would not fetch its picture.</summary>
    readonly Layer _front = new();
    readonly SceneObject _back;
    SKImage? _standIn;
    float _waited;

    public GachaCardViewModel()
    {
        (_headingText.Wrap, _subheadingText.Wrap) = (false, false);
        _headingText.SmallestScale = _subheadingText.SmallestScale = 0.6f;
        _itemCardFront = new Box { Colour = Palette.Ink, Radius = CardLayout.Radius, Edge = 20, EdgeColour = Palette.Lamp }.Children(
            RingsAround(new Vector2(315, 420), 262, 180, [Palette.Ground, Palette.Panel, Palette.Raised]),
            _headingText.At(44, 50, 542, 90),
            _itemImage.At(105, 210, 420, 420),
            _subheadingText.At(44, 716, 542, 110));
        _back = new SceneObject("Back", _cardBack);
        _sides = new SceneObject("Sides", _front.Children(_playerCardFront, _itemCardFront), _back);
        this.Sized(CardLayout.Width, CardLayout.Height).Children(
            _shadow.Fill(new Insets(-ShadowReach, ShadowDrop - ShadowReach, -ShadowReach, -ShadowDrop - ShadowReach)), _sides);
        Turn = 0;
    }

    /// <summary>From 0, face down, to 1, face up.</summary>
    public float Turn
    {
        get;
        set
        {
            field = value;
            var isFaceUp = value >= 0.5f;
            (_front.Alpha, _back.Active) = (isFaceUp ? 1 : 0, !isFaceUp);
            _shadow.Enabled = value >= 1;
            _sides.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (isFaceUp ? value - 1 : value) * MathF.PI);
        }
    }

    /// <summary>Whether there is a picture to be seen once the card is turned over.</summary>
    public bool HasPicture => Picture != null;

    SKImage? Picture => Model?.CardModel != null ? _playerCardFront.Art.Picture : _itemImage.Picture;

    /// <summary>
    /// A face is dear when it is first drawn, and once more when it is first tilted. Below the back nobody sees that, and the turn of the
    /// card doesn't stutter.
    /// </summary>
    public async Task DrawFaceAhead()
    {
        const float hardlyTurned = 0.01f;
        if (IsDestroyed || Turn != 0)
            return;
        Turn = hardlyTurned;
        _front.Alpha = 1;
        await Runtime.Frames.Next();
        if (Turn == hardlyTurned)
            Turn = 0;
    }

    /// <summary>Lets the card swell towards the player and tremble, from 0, at rest, to 1.</summary>
    public void Strain(float strain)
    {
        _sides.Scaled(1 + 0.1f * strain);
        _sides.Moved(Turn == 0 ? 9 * strain * MathF.Sin(strain * 70) : 0, 0);
    }

    protected override void Show(GachaCardModel model)
    {
        _waited = 0;
        _playerCardFront.Object.Active = model.CardModel != null;
        _playerCardFront.Model = model.CardModel;
        _itemCardFront.Active = model.Image != null;
        _itemImage.Model = model.Image;
        _headingText.LocText = Heading(model);
        _subheadingText.LocText = Subheading(model);
        _cardBack.SetAsset(model.CardBackId, AssetType.CardBack);
    }

    protected override void Update()
    {
        if (_standIn != null && Picture != _standIn)
            ForgetStandIn();
        if (Model == null || HasPicture || _waited > Patience)
            return;

        _waited += Runtime.Time.Delta;
        if (_waited > Patience)
            DrawStandIn(Model);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ForgetStandIn();
    }

    static LocTextData Heading(GachaCardModel model) => model.HeadingType switch
    {
        GachaCardModel.HeadingTypes.None => default,
        GachaCardModel.HeadingTypes.Currency
            when Currencies.IdToCurrencyDefinitionMapping.GetDataForId(model.Data.ImageId ?? "") is { } currency => currency.LocString,
        _ => RewardNames.RewardTypeToLocalizedStringMapping.GetDataForId(model.Data.RewardType),
    };

    static LocTextData Subheading(GachaCardModel model) => model.SubheadingType switch
    {
        GachaCardModel.SubheadingTypes.Amount => new LocTextData("rewards.opening.amount", model.Data.Amount),
        GachaCardModel.SubheadingTypes.AssetType => CosmeticNames.AssetTypeToLocalizedStringMapping.GetDataForId(model.Data.AssetType),
        GachaCardModel.SubheadingTypes.Unlocked => "rewards.opening.unlocked",
        _ => default,
    };

    static SKImage DrawShadow()
    {
        const float scale = 0.2f;
        using var surface = Runtime.CreateSurface(new SKSizeI(
            (int)(scale * (CardLayout.Width + 2 * ShadowReach)), (int)(scale * (CardLayout.Height + 2 * ShadowReach))));
        using var paint = new Engine.Drawing.Shadow(0, 0, ShadowReach / 2, Palette.Shadow).CreatePaint();
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawRoundRect(
            ShadowReach, ShadowReach, CardLayout.Width, CardLayout.Height, CardLayout.Radius, CardLayout.Radius, paint);
        return surface.Snapshot();
    }

    /// <summary>The backend's picture takes its place when it comes.</summary>
    async void DrawStandIn(GachaCardModel model)
    {
        var reward = model.Data;
        var picture = await Task.Run(() =>
            reward.CardData is { } card ? StandIns.Of(card) : StandIns.Of(reward.ImageId!, reward.AssetType));
        if (IsDestroyed || !ReferenceEquals(Model, model) || HasPicture)
        {
            picture.Dispose();
            return;
        }
        _standIn = picture;
        if (reward.CardData != null)
            _playerCardFront.Art.Picture = picture;
        else
            _itemImage.ShowMeanwhile(picture);
    }

    void ForgetStandIn()
    {
        _standIn?.Dispose();
        _standIn = null;
    }
}
