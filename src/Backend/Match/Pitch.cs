using System.Numerics;

namespace Fieldmark.Backend.Match;

/// <summary>The slots of a team's half: three columns of a front and a back row, numbered column by column.</summary>
public static class Pitch
{
    public const int Columns = 3;
    public const int Rows = 2;
    public const int Slots = Columns * Rows;
    public const int AllSlots = (1 << Slots) - 1;

    /// <summary>Where the ball lies at a kick-off: the middle of the front row.</summary>
    public const int Centre = Rows;

    /// <summary>Where a goalkeeper puts a ball that he has held: the middle of the back row.</summary>
    public const int GoalKick = Rows + 1;

    public static int Slot(int column, int row) => column is >= 0 and < Columns && row is >= 0 and < Rows ? column * Rows + row : -1;

    public static int Column(int slot) => slot / Rows;

    public static int SlotsOf(int column) => (1 << Rows) - 1 << column * Rows;

    public static bool IsBack(int slot) => slot % Rows == 1;

    public static bool IsNear(int slot, int other) => Math.Abs(Column(slot) - Column(other)) <= 1;

    /// <summary>The members of a set that is kept as bits, in rising order.</summary>
    public static int[] Members(int set)
    {
        var members = new int[BitOperations.PopCount((uint)set)];
        for (var i = 0; i < members.Length; i++, set &= set - 1)
            members[i] = BitOperations.TrailingZeroCount(set);
        return members;
    }
}
