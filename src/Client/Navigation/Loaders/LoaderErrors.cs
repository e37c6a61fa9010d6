using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Navigation.Loaders;

/// <summary>A service that the screen needs is missing.</summary>
public sealed class InvalidInjectionClientException(string injection, Component loader, Exception? inner = null)
    : ClientException(
        "invalid_injection", $"Invalid injection: '{loader.Object.Name}' -> {loader.GetType().Name}' -> '{injection}'", inner);

/// <summary>A part of the screen is missing.</summary>
public sealed class InvalidFieldClientException(string field, Component loader, Exception? inner = null)
    : ClientException("invalid_field", $"Invalid field: '{loader.Object.Name}' -> {loader.GetType().Name}' -> '{field}'", inner);

/// <summary>Data that the screen shows is missing.</summary>
public sealed class InvalidDataClientException(string data, Component loader, Exception? inner = null)
    : ClientException("invalid_data", $"Invalid data: '{loader.Object.Name}' -> {loader.GetType().Name}' -> '{data}'", inner);

/// <summary>The location has no id, or one that nothing known has.</summary>
public sealed class InvalidIdClientException(Component loader, Exception? inner = null)
    : ClientException("invalid_id", $"Invalid id: '{loader.Object.Name}' -> '{loader.GetType().Name}'", inner);

/// <summary>A parameter of the location, or all of them, can't be used.</summary>
public sealed class InvalidParamsClientException : ClientException
{
    public InvalidParamsClientException(string param, Component loader, Exception? inner = null)
        : base("invalid_params", $"Invalid params: '{loader.Object.Name}' -> {loader.GetType().Name} -> '{param}'", inner) { }

    public InvalidParamsClientException(Component loader, Exception? inner = null)
        : base("invalid_params", $"Invalid params: '{loader.Object.Name}' -> {loader.GetType().Name}'", inner) { }
}

/// <summary>What the screen shows has gone out of date. While it is shown, the player is only led away.</summary>
public sealed class ExpiredDataException(string field, Exception? inner = null)
    : ClientException("expired_data", $"Expired data: '{field}'", inner)
{
    /// <summary>
    /// The player knows why already, or sees it: what he has sold or bought can be pressed once more before it leaves the list.
    /// </summary>
    public bool IsTold { get; init; }
}
