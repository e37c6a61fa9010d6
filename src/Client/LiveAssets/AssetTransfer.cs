using System.Net;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Copies live files from the server over HTTP, and never more than an honest one has. Any thread may ask.</summary>
/// <param name="transport">Carries the requests, if not the usual line.</param>
sealed class AssetTransfer(HttpMessageHandler? transport, IRequestSettings requestSettings, TimeProvider time) : IDisposable
{
    /// <summary>
    /// In bytes, unpacked: what little a server sends could fill memory and disk. The largest file there is has a hundredth of the one, and
    /// all of them together a tenth of the other.
    /// </summary>
    const long LargestFile = 32 << 20, MostOfAll = 1 << 30;

    /// <summary>A server that has said nothing for so long won't say anything.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(15);

    readonly HttpClient _http = new(transport ?? CreateTransport()) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>In bytes, what has been downloaded to stay. Lists don't, nor does what has broken off, however often they come.</summary>
    long _kept;

    public void Dispose() => _http.Dispose();

    public Task CopyList(Stream target, CancellationToken cancellation) =>
        Get(AssetCache.ManifestFileName, null, target, null, cancellation);

    /// <summary>Copies a file in exactly the version that was listed, and answers its tag.</summary>
    /// <param name="received">Hears the size of each part that has come.</param>
    public async Task<string?> Copy(DownloadAsset asset, Stream target, Action<int>? received, CancellationToken cancellation)
    {
        var etag = await Get(asset.Filename, asset.ETag, target, received, cancellation);
        if (!string.IsNullOrEmpty(asset.ETag))
        {
            if (etag == null)
                throw new InvalidDataException(
                    $"AssetDownloadService: No '{asset.Filename}' etag received for some reason! Marking download as failed...");
            if (etag != asset.ETag)
                throw new InvalidDataException(
                    $"AssetDownloadService: Unexpected '{asset.Filename}' etag! Expected '{asset.ETag}' but got '{etag}'!");
        }
        Interlocked.Add(ref _kept, target.Length);
        return etag;
    }

    /// <summary>Copies a file of the server, and answers its tag.</summary>
    async Task<string?> Get(
        string filename, string? etag, Stream target, Action<int>? received, CancellationToken cancellation)
    {
        var server = await requestSettings.ApiSettings.Select(settings => settings.Cluster.UpdatesUrl)
            .FirstAsync(url => !string.IsNullOrEmpty(url)).ToTask(cancellation);
        var url = $"{server!.TrimEnd('/')}/LiveAssets/{string.Join('/', filename.Split('/').Select(Uri.EscapeDataString))}";
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        if (!string.IsNullOrEmpty(etag))
            request.Headers.TryAddWithoutValidation("If-Match", etag);
        using var silence = new CancellationTokenSource(LongestSilence, time);
        using var ended = CancellationTokenSource.CreateLinkedTokenSource(silence.Token, cancellation);
        var status = 0;
        try
        {
            using var response = await _http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, ended.Token);
            status = (int)response.StatusCode;
            response.EnsureSuccessStatusCode();
            await using var body = await response.Content.ReadAsStreamAsync(ended.Token);
            var buffer = new byte[64 * 1024];
            long sizeOfFile = 0;
            for (int size; (size = await Read(body, buffer, ended.Token)) > 0; received?.Invoke(size))
            {
                if ((sizeOfFile += size) > LargestFile || Interlocked.Read(ref _kept) + sizeOfFile > MostOfAll)
                    throw new InvalidDataException($"AssetDownloadService: '{filename}' is larger than any live file.");
                await target.WriteAsync(buffer.AsMemory(0, size), ended.Token);
                silence.CancelAfter(LongestSilence);
            }
            return response.StatusCode == HttpStatusCode.OK && response.Headers.NonValidated.TryGetValues("ETag", out var tags)
                ? tags.ToString()
                : null;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException && !cancellation.IsCancellationRequested)
        {
            var problem = status switch
            {
                412 => "Possible asset etag mismatch",
                404 => "Possible asset missing",
                _ => "Unknown network error",
            };
            throw new HttpRequestException($"AssetDownloadService: {problem}: ResponseCode=\"{status}\" Url=\"{url}\" Etag=\"{etag}\"", e);
        }
    }

    static async ValueTask<int> Read(Stream body, byte[] buffer, CancellationToken cancellation)
    {
        try
        {
            return await body.ReadAsync(buffer, cancellation);
        }
        catch (IOException e) when (e is not HttpIOException)
        {
            // A secure line that breaks off within a record says no more than a full disk would.
            throw new HttpIOException(HttpRequestError.ResponseEnded, e.Message, e);
        }
    }

    static SocketsHttpHandler CreateTransport() => new()
    {
        AutomaticDecompression = DecompressionMethods.All,
        // The server of a stranger must not choose whom this machine talks to.
        AllowAutoRedirect = false,
        Proxy = new ExternalProxy(),
        // Follows the server when its name leads to another machine.
        PooledConnectionLifetime = TimeSpan.FromMinutes(15),
    };
}
