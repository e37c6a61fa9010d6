using System.Buffers.Text;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Fieldmark.Client.Network;

namespace Fieldmark.Desktop;

/// <summary>
/// The folders of this player on backends that run elsewhere. Each backend has one of its own, so that it is never shown what opens an
/// account on another; and it is known again when its address has changed, as those at home do.
/// </summary>
static class Elsewhere
{
    /// <summary>Holds the address that a folder's backend was last found at.</summary>
    const string AddressFile = "address";

    /// <summary>Fails with an <see cref="IOException"/> when nobody can say which folder it is, or a stranger answers.</summary>
    public static async Task<string> FolderOf(BackendAddress backend, string root)
    {
        Directory.CreateDirectory(root);
        // Backends that can't say who they are have their folder by their address, as all once had.
        var byAddress = Path.Join(root, backend.Host);
        string? identity;
        try
        {
            identity = await AskForIdentity(backend);
        }
        catch (Exception e) when (e is HttpRequestException or TaskCanceledException)
        {
            return new DirectoryInfo(root).GetFiles(AddressFile, SearchOption.AllDirectories)
                .Where(file => File.ReadAllText(file.FullName) == backend.Host).MaxBy(file => file.LastWriteTimeUtc)?.DirectoryName
                ?? (Directory.Exists(byAddress) ? byAddress : throw new IOException(
                    $"No backend answers at {backend.Host}. Is it running, and is that its address?"));
        }
        if (identity == null)
            return Directory.CreateDirectory(byAddress).FullName;
        var folder = Path.Join(root, identity);
        if (!Directory.Exists(folder) && Directory.Exists(byAddress))
            Directory.Move(byAddress, folder);
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Join(folder, AddressFile), backend.Host);
        return folder;
    }

    static async Task<string?> AskForIdentity(BackendAddress backend)
    {
        // Whoever takes the call is there, and may be busy. Taken for somebody who is not, he would be given another folder.
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false, ConnectTimeout = TimeSpan.FromSeconds(4) })
        {
            Timeout = TimeSpan.FromSeconds(15),
        };
        var question = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        using var answer = await http.GetAsync($"http://{backend.Host}:{backend.FilePort}/LiveAssets/Identity.json?question={question}");
        if (answer.StatusCode == HttpStatusCode.NotFound)
            return null;
        var said = await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync();
        try
        {
            return IdentityIn(said, question);
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException
            or CryptographicException)
        {
            throw new IOException($"What answers at {backend.Host} can't prove that it is a backend of this game.", e);
        }
    }

    /// <summary>The public key in short, when the question was signed with its other half.</summary>
    static string IdentityIn(string answer, string question)
    {
        using var json = JsonDocument.Parse(answer);
        var signature = Base64Url.DecodeFromChars(json.RootElement.GetProperty("Signature").GetString());
        var publicKey = Base64Url.DecodeFromChars(json.RootElement.GetProperty("Key").GetString());
        using var key = ECDsa.Create();
        key.ImportSubjectPublicKeyInfo(publicKey, out _);
        return key.VerifyData(Encoding.UTF8.GetBytes("identity:" + question), signature, HashAlgorithmName.SHA256)
            ? Convert.ToHexStringLower(SHA256.HashData(publicKey).AsSpan(0, 12))
            : throw new CryptographicException("The question was signed with another key.");
    }
}
