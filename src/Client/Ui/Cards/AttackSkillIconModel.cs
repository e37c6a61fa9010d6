using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A skill, and whether the team has it in play.</summary>
public sealed record AttackSkillIconModel(SkillType Type, bool Matches);

/// <summary>All skills, with those that a team has in play.</summary>
public sealed class AttackSkillIconContainerModel : BaseContainerModel<AttackSkillIconModel>
{
    public AttackSkillIconContainerModel() => Models = [];

    public AttackSkillIconContainerModel(SkillType[] matchingIcons) =>
        Models = [.. Enum.GetValues<SkillType>().Where(static type => type != SkillType.Invalid)
            .Select(type => new AttackSkillIconModel(type, matchingIcons.Contains(type)))];
}
