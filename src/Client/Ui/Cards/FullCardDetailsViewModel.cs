using System.Globalization;
using System.Text;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Everything live on a card: numbers, names, skills and abilities, in the card's own space.</summary>
public sealed class FullCardDetailsViewModel : ModelView<FullCardDetailsModel>
{
    const string HeadingStyle = "AbilityHeading", Heading = $"<style={HeadingStyle}>";

    /// <summary>Height of capitals and figures, as a part of the size.</summary>
    const float Capitals = 0.7f, Figures = 0.73f;

    const float SurnameHeight = 220, TextRight = 574, TextBottom = 854;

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

    /// <summary>The surname once more, in foil that moves with the light.</summary>
    readonly Label _surnameShine = Line(Letters.Figures(190));
    readonly FoilPrint _surnameFoil;
    bool _hasAbility;

    public FullCardDetailsViewModel()
    {
        _surnameFoil = new FoilPrint(_surnameShine);
        _secondNameText.SmallestScale = _surnameShine.SmallestScale = 0.15f;
        const float skillSize = 2 * CardLayout.SkillRadius;
        var skills = new Column { Spacing = CardLayout.SkillIcons[1] - CardLayout.SkillIcons[0] - skillSize }
            .At(CardLayout.StubCentre - CardLayout.SkillRadius, CardLayout.SkillIcons[0] - CardLayout.SkillRadius, skillSize, 3 * 72);
        _skillTypeContainer = skills.With(
            new SkillTypeContainerViewModel { Container = skills, Template = static () => new SkillTypeIconViewModel().Tall(skillSize) });
        this.Sized(CardLayout.Width, CardLayout.Height).Children(
            Number(CardLayout.Cost.Y, CardLayout.CostTextSize, 92, true).Out(out _costStat),
            StatIcon(0, "soccer-ball").Out(out _attackIcon), Stat(0).Out(out _attackStat),
            StatIcon(1, "shield").Out(out _defenceIcon), Stat(1).Out(out _defenceStat),
            StatIcon(2, "star-four").Out(out _skillIcon), Stat(2).Out(out _skillStat),
            skills,
            _positionText.At(
                CardLayout.Margin, CardLayout.PositionBaseline - CardLayout.PositionTextSize * Capitals / 2 - 30,
                CardLayout.Perforation - CardLayout.Margin, 60),
            _firstNameText, _secondNameText, _surnameShine.And(_surnameFoil), _abilityText,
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

    public SceneObject CostTransform => _costStat;

    public SceneObject AttackTransform => _attackStat;

    public SceneObject DefendTransform => _defenceStat;

    public SceneObject AbilityTransform => _abilityText;

    public void HighlightAttackStat(bool highlighted) => _attackStat.HighlightStat(highlighted);

    public void HighlightDefenceStat(bool highlighted) => _defenceStat.HighlightStat(highlighted);

    public void HighlightEnergy(bool highlighted) => _costStat.HighlightStat(highlighted);

    public Task PlayHighlightAnim(bool match, SkillType[] types) => _skillTypeContainer.PlayHighlightAnim(match, types);

    /// <summary>What comes next is another card: its numbers are no changes.</summary>
    public void Forget() => _costStat.Model = _attackStat.Model = _defenceStat.Model = _skillStat.Model = new CardStatModel();

    protected override void OnEnable()
    {
        Runtime.Fonts.Styles.TryAdd(
            HeadingStyle, new RunStyle { Family = FontFamily.Dela, Scale = CardLayout.AbilityNameTextSize / CardLayout.AbilityTextSize });
        Arrange();
    }

    protected override void Show(FullCardDetailsModel model)
    {
        var tier = model.CardTier;
        var ink = CardStyle.CardTierToColourMapping.GetDataForId(tier);
        var nameFoil = CardStyle.CardTierToMaterialMapping.GetDataForId(tier);
        var print = CardStyle.ParallelsIndexToColourMapping.GetDataForId(model.ParallelsIndex);
        var accent = CardStyle.CardWaveToStyleMapping.GetDataForId(model.CardWave)
            ?? (nameFoil == null ? print?.OnPaper : print?.AtNight)
            ?? CardStyle.CardTierToAccentColourMapping.GetDataForId(tier);

        _firstNameText.Text = model.FirstName ?? "";
        _firstNameText.Colour = Inks.At(ink, CardLayout.FirstNameOpacity);
        _secondNameText.Text = _surnameShine.Text = Capitalise(model.SecondName);
        _secondNameText.Colour = ink;
        _surnameFoil.Foil = nameFoil == null ? null : Foil.Of(model.Finish) ?? nameFoil;

        _hasAbility = !string.IsNullOrWhiteSpace(model.AbilityText);
        // The names of abilities get the card's accent unless the server has coloured them.
        _abilityText.Text = !_hasAbility ? ""
            : model.AbilityText!.Contains("<color", StringComparison.Ordinal) ? model.AbilityText.TrimEnd()
            : model.AbilityText.TrimEnd()
                .Replace(Heading, $"{Heading}<color=#{accent.Red:x2}{accent.Green:x2}{accent.Blue:x2}>", StringComparison.Ordinal);
        _abilityText.Colour = ink;

        _cardNumberText.Text = model.CardNumber ?? "";
        _cardNumberText.Colour = print == null ? Inks.At(ink, 0.6f) : accent;
        _positionText.LocText = PositionToLocalizedStringMapping.GetDataForId(model.PlayerPosition);
        _positionText.Colour = CardStyle.CardTierToStatsBoostTextColourSetMapping.GetDataForId(tier).Normal;

        (_attackIcon.Colour, _defenceIcon.Colour, _skillIcon.Colour) = CardStyle.CardTierToStatsIconsSetMapping.GetDataForId(tier);
        _skillTypeContainer.Model = model.SkillTypesModel;
        Show(_costStat, model.Cost);
        Show(_attackStat, model.Attack);
        Show(_defenceStat, model.Defence);
        Show(_skillStat, model.Skill);
        // Foil that moves is for the screen only.
        _surnameShine.Object.Active = nameFoil != null && !model.IsPrintingMode;
        _secondNameText.Object.Active = !_surnameShine.Object.Active;
        Arrange();

        void Show(CardStatViewModel view, CardStatModel stat)
        {
            var shown = model.IsPrintingMode ? new CardStatModel(stat.BaseValue) : stat;
            shown.Tier = tier;
            view.Model = shown;
        }
    }

    /// <summary>The surname is as large as its width allows, and everything below follows it.</summary>
    void Arrange()
    {
        if (Object.Scene == null || Model == null)
            return;
        var first = CardLayout.FirstNameBaseline(_hasAbility);
        _firstNameText.At(CardLayout.FirstNameX, first - CardLayout.FirstNameTextSize * Capitals / 2 - 30, 440, 60);

        // Whatever is taller than capitals needs room of its own, or it would stand in the first name.
        var marks = _secondNameText.Text.Any(static letter => letter >= '\u2e80') ? 0.2f : HasMarks(_secondNameText.Text) ? 0.16f : 0;
        _secondNameText.Style = Letters.Figures(CardLayout.SurnameTextSize(_hasAbility) * (1 - marks));
        _secondNameText.Object.Size = new Vector2(CardLayout.SurnameWidth, SurnameHeight);
        var size = _secondNameText.Style.Size * _secondNameText.Layout.Scale;
        var surname = CardLayout.SurnameBaseline(size, _hasAbility) + size * marks * 0.8f;
        _surnameShine.Style = _secondNameText.Style;
        foreach (var name in (Label[])[_secondNameText, _surnameShine])
            name.At(CardLayout.SurnameX, surname - size * Capitals / 2 - SurnameHeight / 2, CardLayout.SurnameWidth, SurnameHeight);

        var top = CardLayout.AbilityNameBaseline(surname) - CardLayout.AbilityNameTextSize * Figures / 2 - CardLayout.AbilityLineStep / 2;
        _abilityText.At(CardLayout.FirstNameX, top, TextRight - CardLayout.FirstNameX, TextBottom - top);
    }

    /// <summary>Capitals as they are printed: Greek ones carry no accents.</summary>
    static string Capitalise(string? name)
    {
        var capitals = (name ?? "").Replace("ß", "ss", StringComparison.Ordinal).ToUpperInvariant();
        if (!capitals.Any(static letter => letter is >= '\u0370' and <= '\u03ff'))
            return capitals;
        var plain = new StringBuilder();
        foreach (var letter in capitals.Normalize(NormalizationForm.FormD))
            if (letter != '\u0301')
                plain.Append(letter);
        return plain.ToString().Normalize(NormalizationForm.FormC);
    }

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

    static CardStatViewModel Stat(int stat)
    {
        var size = CardLayout.StatTextSize(0);
        return Number(CardLayout.StatBaselines[stat] - size * Figures / 2, size, 100, false);
    }

    static CardStatViewModel Number(float middle, float size, float width, bool isCost)
    {
        var text = Line(Letters.Dela(size), TextAlign.Centre).At(CardLayout.StubCentre - width / 2, middle - size / 2, width, size);
        text.SmallestScale = 0.5f;
        return text.With(new CardStatViewModel
        {
            StatText = text, ApplyStatChangedAnimation = true, FlipBoost = isCost, Colours = CardStyle.OnBright,
            TierColours = isCost ? null : CardStyle.CardTierToStatsBoostTextColourSetMapping,
        });
    }
}
