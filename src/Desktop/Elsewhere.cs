using System.Buffers.Text;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Saved;

namespace Fieldmark.Desktop;

/// <summary>
/// A backend that runs elsewhere, and this player's folder for it. Each backend has a folder of its own, so that it is never shown what
/// opens an account on another. It is known again by its key when its address has changed, and nothing is sent to it before it has proved
/// that it has that key, and that nobody stands between.
/// </summary>
sealed class Elsewhere(BackendAddress backend, string root)
{
    /// <summary>Holds the address that a folder's backend was last found at.</summary>
    const string AddressFile = "address";

    readonly string _place = $"{backend.Host}:{backend.GrpcPort}:{backend.FilePort}";

    /// <summary>That of the backend whose accounts are open, as soon as it is known.</summary>
    string? _identity;

    BackendAddress? _proven;

    /// <summary>The player has an account on the backend that was last found here, and this is another one that he has never met.</summary>
    public bool ReplacesAnother { get; private set; }

    /// <summary>Fails with an <see cref="IOException"/> when nobody can say which folder it is, or a stranger answers.</summary>
    public async Task<string> FindFolder()
    {
        Directory.CreateDirectory(root);
        try
        {
            (_identity, _proven) = await Ask();
        }
        catch (UnprovenException e) when (e.Code == ErrorCodes.BackendSilent)
        {
            // The player can wait for it with his account in sight.
            _identity = Path.GetFileName(LastFoundHere()) ?? throw new IOException(
                $"No backend answers at {_place}. Ask your friend whether it is running, and for the line that it prints now.");
            return Path.Join(root, _identity);
        }
        var folder = Path.Join(root, _identity);
        // All folders once had the name of an address, and held none. One that does is another backend's, whatever this one's machine is
        // called.
        var byAddress = Path.Join(root, backend.Host);
        if (!Directory.Exists(folder) && Directory.Exists(byAddress) && !File.Exists(Path.Join(byAddress, AddressFile)))
            Directory.Move(byAddress, folder);
        ReplacesAnother = LocalGameDataService.IsNewIn(folder) && LastFoundHere() is { } last && LocalGameDataService.HasAccountIn(last);
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Join(folder, AddressFile), backend.Host);
        return folder;
    }

    /// <summary>
    /// The way to the backend, once it has proved itself. It names the machine and not what was typed, which could lead to another one the
    /// next time.
    /// </summary>
    public async Task<BackendAddress> Join()
    {
        try
        {
            return _proven ??= await Prove();
        }
        catch (UnprovenException e)
        {
            throw new ClientException(_place, e.Code, e.Message, e);
        }
    }

    /// <summary>Fails unless that backend still answers. While the game runs, another one can come to its address.</summary>
    public async Task Check()
    {
        try
        {
            await Prove();
        }
        catch (UnprovenException e) when (e.Code != ErrorCodes.BackendSilent)
        {
            throw new ClientException(_place, e.Code, e.Message);
        }
    }

    /// <summary>Whether this player has an account on the backend that answers here.</summary>
    public async Task<bool> HasAccount()
    {
        try
        {
            return LocalGameDataService.HasAccountIn(Path.Join(root, (await Ask()).Identity));
        }
        catch (UnprovenException)
        {
            return false;
        }
    }

    /// <summary>Whether somebody takes the call and says nothing: a program that hangs or was suspended.</summary>
    public async Task<bool> Hangs()
    {
        try
        {
            await Ask();
            return false;
        }
        catch (UnprovenException e)
        {
            return e.InnerException is TaskCanceledException;
        }
    }

    async Task<BackendAddress> Prove()
    {
        var (identity, proven) = await Ask();
        return identity == (_identity ??= identity)
            ? proven
            : throw new UnprovenException(ErrorCodes.BackendChanged, $"Another backend than before answers at {_place}.");
    }

    /// <summary>
    /// The folder of the backend that was last found at this address. Only the folders of backends are looked at: what lies in them may be
    /// called as the backend likes.
    /// </summary>
    string? LastFoundHere() => new DirectoryInfo(root).GetDirectories()
        .Select(folder => new FileInfo(Path.Join(folder.FullName, AddressFile)))
        .Where(file => file.Exists && File.ReadAllText(file.FullName) == backend.Host)
        .MaxBy(file => file.LastWriteTimeUtc)?.DirectoryName;

    async Task<(string Identity, BackendAddress Proven)> Ask()
    {
        IPAddress? reached = null;
        // A name can lead to another machine than the one that the game talks to.
        var host = (_proven ?? backend).Host;
        // Whoever takes the call is there, and may be busy. Taken for somebody who is not, he would be given another folder.
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false, AllowAutoRedirect = false, ConnectCallback = Connect })
        {
            Timeout = TimeSpan.FromSeconds(15), MaxResponseContentBufferSize = 10_000,
        };
        var question = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        string answer;
        try
        {
            answer = await http.GetStringAsync($"http://{host}:{backend.FilePort}/LiveAssets/Identity.json?question={question}");
        }
        catch (Exception e) when (e is HttpRequestException or TaskCanceledException)
        {
            throw new UnprovenException(ErrorCodes.BackendSilent, $"No backend answers at {_place}.", e);
        }
        try
        {
            var (identity, place) = Read(answer, question);
            var here = new IPEndPoint(reached!, backend.GrpcPort) + ":" + backend.FilePort;
            return place == here
                ? (identity, backend with { Host = reached!.ToString() })
                : throw new UnprovenException(
                    ErrorCodes.BackendUnknown,
                    $"The backend that answers at {here} says that it is {place}. Behind a forwarded port or in a container it can't be told "
                    + "from a stranger who passes messages on, so nothing was sent to it.");
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException
            or CryptographicException)
        {
            throw new UnprovenException(
                ErrorCodes.BackendUnknown, $"What answers at {_place} can't prove that it is a backend of this game.", e);
        }

        async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken stop)
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                await socket.ConnectAsync(context.DnsEndPoint.Host, context.DnsEndPoint.Port, stop)
                    .AsTask().WaitAsync(TimeSpan.FromSeconds(4), stop);
                var address = ((IPEndPoint)socket.RemoteEndPoint!).Address;
                reached = address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
                return new NetworkStream(socket, ownsSocket: true);
            }
            catch
            {
                socket.Dispose();
                throw;
            }
        }
    }

    /// <summary>The public key in short and where its owner is, when both were signed with the key's other half.</summary>
    (string Identity, string Place) Read(string answer, string question)
    {
        using var json = JsonDocument.Parse(answer);
        var signature = Base64Url.DecodeFromChars(Text("Signature"));
        var publicKey = Base64Url.DecodeFromChars(Text("Key"));
        using var key = ECDsa.Create();
        key.ImportSubjectPublicKeyInfo(publicKey, out _);
        if (!json.RootElement.TryGetProperty("Place", out _) && IsSigned($"identity:{question}"))
            throw new UnprovenException(
                ErrorCodes.BackendOutdated,
                $"The backend at {_place} is older than this game, and can't prove where it is. Ask your friend to update it.");
        var place = Text("Place");
        return IsSigned($"identity:{question}:{place}")
            ? (Convert.ToHexStringLower(SHA256.HashData(publicKey).AsSpan(0, 12)), place)
            : throw new CryptographicException("The question was signed with another key.");

        bool IsSigned(string text) => key.VerifyData(Encoding.UTF8.GetBytes(text), signature, HashAlgorithmName.SHA256);

        string Text(string name) => json.RootElement.GetProperty(name).GetString() ?? throw new FormatException($"{name} is missing.");
    }

    /// <summary>Nobody has proved to be the backend; the code says why.</summary>
    sealed class UnprovenException(string code, string message, Exception? inner = null) : IOException(message, inner)
    {
        public string Code { get; } = code;
    }
}
