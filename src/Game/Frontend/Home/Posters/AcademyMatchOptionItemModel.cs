using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>One lesson of the academy.</summary>
public sealed record AcademyMatchOptionItemModel(int Number, bool Completed, bool Locked, bool Selected, Action OnPressed);

/// <summary>The lessons in their order.</summary>
public sealed class AcademyMatchOptionContainerModel : BaseContainerModel<AcademyMatchOptionItemModel>;
