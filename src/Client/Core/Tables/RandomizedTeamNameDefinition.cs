namespace Fieldmark.Client.Core.Tables;

/// <summary>Makes up names for players who have not chosen one.</summary>
public sealed record RandomizedTeamNameDefinition(string[] TeamName, string[] Suffix)
{
    public static RandomizedTeamNameDefinition Default { get; } = new(
        [
            "Alder", "Amber", "Anvil", "Birch", "Bramble", "Brook", "Cinder", "Copper", "Crow Hill", "Dawn", "Drift", "Ember", "Falcon",
            "Fern Park", "Flint", "Gale", "Granite", "Harbour", "Hazel", "Heron", "Ironbridge", "Juniper", "Kestrel", "Lantern", "Linden",
            "Marsh", "Meadow", "Mill Lane", "Nightjar", "North Pier", "Oak", "Otter", "Pebble", "Quarry", "Raven", "River", "Rowan", "Salt",
            "Sparrow", "Spruce", "Starling", "Storm", "Thistle", "Tide", "Valley", "Willow", "Wren",
        ],
        [
            "Albion", "Athletic", "City", "Dynamos", "Eleven", "Harriers", "Olympic", "Park", "Rangers", "Rovers", "Town", "United",
            "Wanderers",
        ]);

    /// <summary>A first part and an ending that does not stand in it already, as long as there is one.</summary>
    public string GetRandomName(Random random)
    {
        var name = TeamName[random.Next(TeamName.Length)];
        var endings = Suffix.Where(ending => !name.Contains(ending, StringComparison.Ordinal)).ToArray();
        return endings.Length == 0 ? name : $"{name} {endings[random.Next(endings.Length)]}";
    }
}
