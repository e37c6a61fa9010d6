using System.Runtime.CompilerServices;
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Client.PlayerState;

/// <summary>Reads times out of the backend's messages.</summary>
static class Wire
{
    /// <summary>A time that a record can't be without.</summary>
    public static DateTime Required(this Timestamp? time, [CallerArgumentExpression(nameof(time))] string name = "") =>
        time?.ToDateTime() ?? throw new FormatException($"\"{name}\" is missing.");
}
