using System.Net;

namespace Fieldmark.Client.Network;

/// <summary>The proxy that this machine is set up with, but never for what runs on the machine itself, as the local backend does.</summary>
public sealed class ExternalProxy : IWebProxy
{
    public ICredentials? Credentials
    {
        get => HttpClient.DefaultProxy.Credentials;
        set => throw new NotSupportedException();
    }

    public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}
