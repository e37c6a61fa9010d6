namespace Fieldmark.Game.Match.Hud;

/// <summary>Where an ability is announced.</summary>
public enum AbilityBannerType
{
    /// <summary>Over the pitch.</summary>
    Normal = 0,

    /// <summary>Between the two sides of a duel.</summary>
    Attack = 1,
}
