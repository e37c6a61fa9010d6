using System.Text;

namespace Fieldmark.Client.Core.Data;

/// <summary>Converts between records and compact JSON in memory.</summary>
public interface IJSONService
{
    object? Deserialise(Type type, byte[] json);

    byte[] Serialise(object? source);
}

/// <summary>Typed and text forms of the conversions.</summary>
public static class JSONServiceExtensions
{
    public static T? Deserialise<T>(this IJSONService svc, byte[] json) => (T?)svc.Deserialise(typeof(T), json);

    public static T? Deserialise<T>(this IJSONService svc, string json) => svc.Deserialise<T>(Encoding.UTF8.GetBytes(json));

    public static string SerialiseString(this IJSONService svc, object? source) => Encoding.UTF8.GetString(svc.Serialise(source));
}
