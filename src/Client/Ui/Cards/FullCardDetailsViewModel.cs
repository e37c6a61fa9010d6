/*
 * Lays out and fills the live part of a card for one edition: cost, stats, skill icons, position,
 * names, abilities and card number. The constructor places what stays put. Show copies a model
 * into the labels, in the colours that LookOf gathers, and then calls Arrange, which places names
 * and abilities by the measured size of the surname. Arrange needs both a scene and a model, so
 * OnEnable calls it too. The surname exists as a plain and a foil label, of which Show activates
 * one. FullCardViewModel calls Forget before it sets the model of another card.
 */
using System.Globalization;
using System.Text;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Localisation;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Everything live on a card: numbers, names, skills and abilities, in the layout of its edition and the card's own space.</summary>
public sealed class FullCardDetailsViewModel : ModelView<FullCardDetailsModel>
{
    /// <summary>
    /// Show searches ability texts for exactly this opening tag, and OnEnable registers the style
    /// under the same name, so the three have to change together.
    /// </summary>
    const string HeadingStyle = "AbilityHeading", Heading = $"<style={HeadingStyle}>";

    /// <summary>Height of capitals and figures, as a part of the size.</summary>
    const float Capitals = 0.7f, Figures = 0.73f;

    const float SurnameHeight = 220;

    /// <summary>A last line as long as this still ends before the card's number.</summary>
    const float TextRight = 562;

    /// <summary>
    /// The 190 of the surname is only a start: Arrange replaces the style before it places the
    /// label.
    /// </summary>
    readonly Label _firstNameText = Line(Letters.Figures(CardLayout.FirstNameTextSize)), _secondNameText = Line(Letters.Figures(190));
    readonly Label _positionText = Line(Letters.Figures(CardLayout.PositionTextSize), TextAlign.Centre);
    readonly Label _cardNumberText = Line(Letters.Condensed(CardLayout.NumberTextSize), TextAlign.Right);
    readonly Label _abilityText = new()
    {
        Style = Letters.Condensed(CardLayout.AbilityTextSize) with { LineHeight = CardLayout.AbilityLineStep / CardLayout.AbilityTextSize },
        VerticalAlign = 0,
    };
    readonly CardStatViewModel _costStat, _attackStat, _defenceStat, _skillStat;
    readonly Shape _attackIcon, _defenceIcon, _skillIcon;
    readonly SkillTypeContainerViewModel _skillTypeContainer;
    readonly CardEdition _edition;
    readonly SceneObject _names;
    readonly LocalizedFontEvent _abilitiesLocFont = new();
    readonly FoilEdge _bottomFrame;

    /// <summary>The surname once more, in foil that moves with the light.</summary>
    readonly Label _surnameShine = Line(Letters.Figures(190));
    readonly FoilPrint _surnameFoil;
    /// <summary>
    /// Set by Show and read by Arrange, so that the layout goes by what is shown: false on a small
    /// card even if its model has abilities.
    /// </summary>
    bool _hasAbility;

    public FullCardDetailsViewModel(CardEdition edition)
    {
        _edition = edition;
        // One parent for all three, so that Arrange can tilt them about a common pivot.
        _names = new SceneObject("Names", _firstNameText, _secondNameText, _surnameShine);
        if (edition.TextCentre != null)
            _firstNameText.Align = _secondNameText.Align = _surnameShine.Align = _abilityText.Align = TextAlign.Centre;
        _surnameFoil = new FoilPrint(_surnameShine);
        _surnameShine.And(_surnameFoil);
        _bottomFrame = new FoilEdge(edition.Foot);
        // Both have to shrink by the same rule, as Arrange measures the plain label only and puts
        // the foil one in the same box.
        _secondNameText.SmallestScale = _surnameShine.SmallestScale = 0.15f;
        const float skillSize = 2 * CardLayout.SkillRadius;
        // SkillIcons holds centres: the spacing is the distance between two of them less one icon,
        // and the column starts a radius above the first.
        _skillTypeContainer = new SkillTypeContainerViewModel { Template = static () => new SkillTypeIconViewModel().Tall(skillSize) }
            .And(new Column { Spacing = CardLayout.SkillIcons[1] - CardLayout.SkillIcons[0] - skillSize })
            .At(CardLayout.StubCentre - CardLayout.SkillRadius, CardLayout.SkillIcons[0] - CardLayout.SkillRadius, skillSize, 3 * 72);
        // Box tops are worked out from baselines. Capitals are 0.7 of the size high, so their
        // middle lies 0.35 of the size above the baseline, and half the box's height comes off
        // that: 30 for the position, which is 60 high, 15 for the card number, which is 30 high.
        this.Sized(CardLayout.Width, CardLayout.Height).Children(
            Number(new(edition.Cost.X, edition.Cost.Y), edition.CostTextSize, 92, true).Out(out _costStat),
            StatIcon(0, "soccer-ball").Out(out _attackIcon), Stat(0).Out(out _attackStat),
            StatIcon(1, "shield").Out(out _defenceIcon), Stat(1).Out(out _defenceStat),
            StatIcon(2, "star-four").Out(out _skillIcon), Stat(2).Out(out _skillStat),
            _skillTypeContainer,
            _positionText.At(
                CardLayout.Margin, CardLayout.PositionBaseline - CardLayout.PositionTextSize * Capitals / 2 - 30,
                edition.StubEdgeAt(CardLayout.PositionBaseline) + edition.ScallopRadius / 2 - CardLayout.Margin, 60),
            _names, _bottomFrame.Fill(), _abilityText.And(_abilitiesLocFont),
            _cardNumberText.At(
                CardLayout.NumberRight - 106, CardLayout.NumberBaseline - CardLayout.NumberTextSize * Capitals / 2 - 15, 100, 30));
    }

    /// <summary>What positions are called where there is room for two letters.</summary>
    public static BaseMapping<PlayerPosition, LocalizedString> PositionToLocalizedStringMapping { get; } = new(
        PlayerPosition.Invalid, default,
        new(PlayerPosition.Goalkeeper, "cards.positions.goalkeeper"),
        new(PlayerPosition.Defender, "cards.positions.defender"),
        new(PlayerPosition.Midfielder, "cards.positions.midfielder"),
        new(PlayerPosition.Forward, "cards.positions.forward"));

    /// <summary>Leaves the abilities out.</summary>
    public bool IsSmall { get; set; }

    public SceneObject CostTransform => _costStat;

    public SceneObject AttackTransform => _attackStat;

    public SceneObject DefendTransform => _defenceStat;

    public SceneObject AbilityTransform => _abilityText;

    /// <summary>
    /// FullCardViewModel marks its snapshot as changed for half a second before it calls this or
    /// the other highlights, so that the movement is seen.
    /// </summary>
    public void HighlightAttackStat(bool highlighted) => _attackStat.HighlightStat(highlighted);

    public void HighlightDefenceStat(bool highlighted) => _defenceStat.HighlightStat(highlighted);

    public void HighlightEnergy(bool highlighted) => _costStat.HighlightStat(highlighted);

    public Task PlayHighlightAnim(bool match, SkillType[] types) => _skillTypeContainer.PlayHighlightAnim(match, types);

    /// <summary>What comes next is another card: its numbers are no changes.</summary>
    public void Forget() => _costStat.Model = _attackStat.Model = _defenceStat.Model = _skillStat.Model = new CardStatModel();

    protected override void OnEnable()
    {
        // The table of styles is shared and each view comes by here, so an entry that exists
        // already is left alone. The scale is relative to the size of the ability text.
        Runtime.Fonts.Styles.TryAdd(
            HeadingStyle, new RunStyle { Family = FontFamily.Dela, Scale = CardLayout.AbilityNameTextSize / CardLayout.AbilityTextSize });
        // Catches up on a model that was set before there was a scene, when Arrange returned at
        // once.
        Arrange();
    }

    protected override void Show(FullCardDetailsModel model)
    {
        var tier = model.CardTier;
        var surname = CardMappings.CardTierToParallelsMaterialMapping.GetDataForId(tier)[model.ParallelsIndex];
        var look = LookOf(model, surname.Color);
        // The foil belongs to the print's own surname colour. If the wave's style has put another
        // colour in its place, the surname is printed plain in that one.
        var nameFoil = look.LastNameMaterial == surname.Color ? surname.Material : null;

        _firstNameText.Text = model.FirstName ?? "";
        _firstNameText.Colour = look.FirstNameMaterial;
        _secondNameText.Text = _surnameShine.Text = Capitalise(model.SecondName);
        _secondNameText.Colour = look.LastNameMaterial;
        _surnameFoil.Foil = nameFoil;

        // Has to be settled before Arrange runs. HasAbility is false for null or blank text, so
        // the branches below that read the text never meet null.
        _hasAbility = model.HasAbility && !IsSmall;
        // The names of abilities get the card's accent unless the server has coloured them.
        var accent = look.AbilityTextMaterial;
        // A single colour tag anywhere in the text keeps the accent out of all its headings. Two
        // hex digits per channel keep the colour six digits long: 255, 128, 0 becomes ff8000.
        _abilityText.Text = !_hasAbility ? ""
            : model.AbilityText!.Contains("<color", StringComparison.Ordinal) ? model.AbilityText.TrimEnd()
            : model.AbilityText.TrimEnd()
                .Replace(Heading, $"{Heading}<color=#{accent.Red:x2}{accent.Green:x2}{accent.Blue:x2}>", StringComparison.Ordinal);
        _abilityText.Colour = look.AbilityTextColor;
        _abilitiesLocFont.Font = CardMappings.CardTierToLocalizedFontMapping.GetDataForId(tier);
        _bottomFrame.Foil = look.AbilityBottomFrame;
        _bottomFrame.Object.Active = _hasAbility && look.AbilityBottomFrame != null;

        _cardNumberText.Text = model.CardNumber ?? "";
        _cardNumberText.Colour = look.CardNumberColor;
        _positionText.LocText = PositionToLocalizedStringMapping.GetDataForId(model.PlayerPosition);
        _positionText.Colour = look.PositionTextColor;

        (_attackIcon.Colour, _defenceIcon.Colour, _skillIcon.Colour, var isOutlined) = look.StatsIcons!;
        _attackIcon.Line = _defenceIcon.Line = _skillIcon.Line = isOutlined ? 20 : 0;
        // The model goes in before the loop, so that the frames are set on the icons of this card
        // and not on those of the last.
        _skillTypeContainer.Model = model.SkillTypesModel;
        foreach (var icon in _skillTypeContainer.ActiveViewModels)
            icon.Frame = look.SkillFrame;
        Show(_costStat, model.Cost);
        Show(_attackStat, model.Attack);
        Show(_defenceStat, model.Defence);
        Show(_skillStat, model.Skill);
        // Foil that moves is for the screen only.
        _surnameShine.Object.Active = nameFoil != null && !model.IsPrintingMode;
        // Exactly one of the two surnames is active, or they would be drawn over each other.
        // Arrange still measures the plain one while it is hidden.
        _secondNameText.Object.Active = !_surnameShine.Object.Active;
        // Comes last because it reads the surname's text and _hasAbility, both set above.
        Arrange();

        void Show(CardStatViewModel view, CardStatModel stat)
        {
            // A printed card shows base values, without what a match has added. The tier is filled
            // in before the view gets the model, since the stats were given colours by tier.
            var shown = model.IsPrintingMode ? new CardStatModel(stat.BaseValue) : stat;
            shown.Tier = tier;
            view.Model = shown;
        }
    }

    /// <summary>The look of the card's tier and print, with that of its wave laid over it.</summary>
    static CardStyle LookOf(FullCardDetailsModel model, SKColor surname)
    {
        var (tier, print) = (model.CardTier, model.ParallelsIndex);
        var ink = CardMappings.CardTierToColourMapping.GetDataForId(tier);
        var underRules = CardMappings.CardTierToParallelsSpriteMapping.GetDataForId(tier)[print];
        // The card number takes the colour set for its print and tier; if the print has no table,
        // or the table no colour for the tier, it falls back to the tier's ink at 0.6.
        var look = new CardStyle
        {
            FirstNameMaterial = CardMappings.CardTierToMaterialMapping.GetDataForId(tier),
            LastNameMaterial = surname,
            AbilityTextColor = ink,
            AbilityTextMaterial = underRules.Color,
            AbilityBottomFrame = underRules.Sprite,
            CardNumberColor = CardMappings.ParallelsIndexToColourMapping.GetDataForId(print)?.GetDataForId(tier) ?? Inks.At(ink, 0.6f),
            StatsIcons = CardMappings.CardTierToStatsIconsSetMapping.GetDataForId(tier),
            PositionTextColor = CardMappings.CardTierToStatsBoostTextColourSetMapping.GetDataForId(tier).Normal,
        };
        var isStubShiny = CardMappings.CardTierToSpriteMapping.GetDataForId(tier) != null;
        return CardMappings.CardWaveToStyleMapping.GetDataForId(model.CardWave).Over(look, isStubShiny);
    }

    /// <summary>The surname is as large as its width allows, and everything below follows it.</summary>
    void Arrange()
    {
        // OnEnable may come without a model and Show without a scene; whichever comes later does
        // the work.
        if (Object.Scene == null || Model == null)
            return;
        var first = CardLayout.FirstNameBaseline(_hasAbility);
        _firstNameText.At(LeftOf(440, CardLayout.FirstNameX), first - CardLayout.FirstNameTextSize * Capitals / 2 - 30, 440, 60);

        // Whatever is taller than capitals needs room of its own, or it would stand in the first name.
        var marks = _secondNameText.Text.Any(static letter => letter >= '\u2e80') ? 0.2f : HasMarks(_secondNameText.Text) ? 0.16f : 0;
        // The marks are the share of the size given up for tall letters: 0.16 turns a size of 100
        // into 84.
        _secondNameText.Style = Letters.Figures(CardLayout.SurnameTextSize(_hasAbility) * (1 - marks));
        // The box has to have its width before Layout is read below, because the scale comes from
        // fitting the text into it.
        _secondNameText.Object.Size = new Vector2(CardLayout.SurnameWidth, SurnameHeight);
        var size = _secondNameText.Style.Size * _secondNameText.Layout.Scale;
        // Moves the baseline down by most of the room that tall letters need: at size 100 and
        // marks of 0.16 by 12.8.
        var surname = CardLayout.SurnameBaseline(size, _hasAbility) + size * marks * 0.8f;
        _surnameShine.Style = _secondNameText.Style;
        foreach (var name in (Label[])[_secondNameText, _surnameShine])
            name.At(
                LeftOf(CardLayout.SurnameWidth, CardLayout.SurnameX), surname - size * Capitals / 2 - SurnameHeight / 2,
                CardLayout.SurnameWidth, SurnameHeight);
        // The pivot is given in parts of the card, so that the names turn about a point 20 above
        // the surname's baseline, at the usual left edge even where texts are centred.
        _names.Pivot = new Vector2(CardLayout.FirstNameX / CardLayout.Width, (surname - 20) / CardLayout.Height);
        _names.At(0, 0, CardLayout.Width, CardLayout.Height).Angle = _edition.NameAngle;

        // Half a line step above the middle of the first line's figures. A surname that sits lower
        // pushes this down and leaves less height, as the bottom is fixed.
        var top = CardLayout.AbilityNameBaseline(surname) - CardLayout.AbilityNameTextSize * Figures / 2 - CardLayout.AbilityLineStep / 2;
        const float width = TextRight - CardLayout.FirstNameX;
        _abilityText.At(LeftOf(width, CardLayout.FirstNameX), top, width, CardLayout.TextBottom - top);
    }

    /// <summary>Where a text of this width begins: at its usual place, unless this edition has its texts in the middle.</summary>
    float LeftOf(float width, float usual) => _edition.TextCentre - width / 2 ?? usual;

    /// <summary>Capitals as they are printed: Greek ones carry no accents.</summary>
    static string Capitalise(string? name)
    {
        // ToUpperInvariant leaves ß as it is, so it is replaced first: Groß becomes GROSS.
        var capitals = (name ?? "").Replace("ß", "ss", StringComparison.Ordinal).ToUpperInvariant();
        // Names without Greek letters leave here with their accents: é is printed as É.
        if (!capitals.Any(static letter => letter is >= '\u0370' and <= '\u03ff'))
            return capitals;
        var plain = new StringBuilder();
        // Decomposing makes the acute accent a character of its own, which is dropped: Νίκος
        // becomes ΝΙΚΟΣ. Other marks, such as a diaeresis, are joined to their letters again
        // below.
        foreach (var letter in capitals.Normalize(NormalizationForm.FormD))
            if (letter != '\u0301')
                plain.Append(letter);
        return plain.ToString().Normalize(NormalizationForm.FormC);
    }

    /// <summary>
    /// Looks for marks that stand above a letter: É decomposes into E and U+0301 and counts, while
    /// the cedilla of Ç, U+0327, lies outside the range and needs no room there.
    /// </summary>
    static bool HasMarks(string capitals) => capitals.Normalize(NormalizationForm.FormD)
        .Any(static letter =>
            letter is >= '\u0300' and <= '\u0314' && CharUnicodeInfo.GetUnicodeCategory(letter) == UnicodeCategory.NonSpacingMark);

    static Label Line(TextStyle style, TextAlign align = TextAlign.Left)
    {
        var label = Plain("", style, align);
        label.Wrap = false;
        return label;
    }

    static Shape StatIcon(int stat, string icon) => Icon(icon, CardLayout.StatIconSize)
        .At(
            CardLayout.StubCentre - CardLayout.StatIconSize / 2, CardLayout.StatIcons[stat] - CardLayout.StatIconSize / 2,
            CardLayout.StatIconSize, CardLayout.StatIconSize);

    /// <summary>
    /// The index is 0 for attack, 1 for defence and 2 for skill, here as in StatIcon, and has to
    /// match the order of the arrays in CardLayout.
    /// </summary>
    static CardStatViewModel Stat(int stat)
    {
        var size = CardLayout.StatTextSize(0);
        return Number(new(CardLayout.StubCentre, CardLayout.StatBaselines[stat] - size * Figures / 2), size, 100, false);
    }

    /// <summary>
    /// Takes the middle of the figures, not their baseline. Only the cost flips its boost and goes
    /// without colours by tier.
    /// </summary>
    static CardStatViewModel Number(Vector2 middle, float size, float width, bool isCost)
    {
        var text = Line(Letters.Dela(size), TextAlign.Centre).At(middle.X - width / 2, middle.Y - size / 2, width, size);
        text.SmallestScale = 0.5f;
        return text.With(new CardStatViewModel
        {
            StatText = text, ApplyStatChangedAnimation = true, FlipBoost = isCost, Colours = CardMappings.OnBright,
            TierColours = isCost ? null : CardMappings.CardTierToStatsBoostTextColourSetMapping,
        });
    }
}
