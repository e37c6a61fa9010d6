namespace Fieldmark.Game.Match.Hud;

/// <summary>What a state has to announce.</summary>
public interface IBannerModel
{
    /// <summary>The event is new: the state before had none, or one with another id.</summary>
    bool Show { get; }
}
