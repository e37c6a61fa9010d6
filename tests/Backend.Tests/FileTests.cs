/*
 * Fetches the backend's live files over HTTP and compares them with the manifest that lists them.
 * One test plays with the free space that the backend sees, and watches its pictures folder fill,
 * empty and fill again. The other asks for files with the tag from the list, with an outdated tag,
 * and by names that are not listed. A client trusts the listed tags, so a file must always come
 * with the tag that the manifest gives.
 */
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;
using Fieldmark.Art;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Live files: the list must keep its promises, or a client loads them over and over.</summary>
public sealed class FileTests
{
    [Fact]
    public async Task Pictures_leave_a_small_disk_to_what_matters()
    {
        using var folder = new TemporaryFolder();
        var pictures = Directory.CreateDirectory(folder["pictures"]);
        // The backend gets a function that reads this variable at each call, so a new value here
        // changes the free space while it runs.
        var free = 1_000_000_000L;
        await using (var backend = await LocalBackend.Start(new() { Folder = folder.Path, FreeSpace = _ => free }))
        {
            // Pictures are drawn ahead in the background, so the test has to wait for them, and
            // again after each change of the free space.
            await Until(() => pictures.GetFiles().Length > 20);
            free = 100_000_000;
            await Until(() => pictures.GetFiles().Length == 0);
            // They are shown all the same.
            using var http = new HttpClient { BaseAddress = new($"http://127.0.0.1:{backend.FilePort}/LiveAssets/") };
            using var manifest = JsonDocument.Parse(await http.GetStringAsync("Manifest.json"));
            var name = manifest.RootElement.GetProperty("FileEntries").EnumerateObject().First(file => file.Name.EndsWith(".png")).Name;
            Assert.NotEmpty(await http.GetByteArrayAsync(name));
            // The picture just served was not stored, as space is still short. Once there is room,
            // storing begins again without a restart.
            Assert.Empty(pictures.GetFiles());
            free = 1_000_000_000;
            await Until(() => pictures.GetFiles().Length > 0);
        }

        static async Task Until(Func<bool> isReached)
        {
            for (var tries = 0; !isReached(); tries++)
            {
                // At 10 ms a try, this gives up after a minute or a little more.
                Assert.True(tries < 6000, "It never came.");
                await Task.Delay(10);
            }
        }
    }

    [Fact]
    public async Task Every_listed_file_is_served_as_listed()
    {
        await using var backend = await TestBackend.Start();
        using var http = new HttpClient { BaseAddress = new($"http://127.0.0.1:{backend.Running.FilePort}/LiveAssets/") };
        using var manifest = JsonDocument.Parse(await http.GetStringAsync("Manifest.json"));
        var entries = manifest.RootElement.GetProperty("FileEntries").EnumerateObject().ToList();
        var required = entries.Where(entry => entry.Value.GetProperty("Required").GetBoolean()).Select(entry => entry.Name);
        // Only these two are required; the pictures are listed as optional. Sorting makes the
        // check independent of the manifest's order.
        Assert.Equal(["card-data.json", "manager.json"], required.Order());

        // A pattern stands where a picture's id would be, so each format must have at least one
        // file in the list.
        Assert.All(LivePictures.Formats, format =>
            Assert.Contains(entries, entry => Regex.IsMatch(entry.Name, "^" + format.Name("[^/]+") + "$")));

        // Files are grouped by the first part of their path, and one of each group stands for the
        // rest. A file without a folder is a group by itself.
        foreach (var kind in entries.GroupBy(entry => entry.Name.Split('/')[0]))
        {
            var (name, tag) = (kind.First().Name, kind.First().Value.GetProperty("Etag").GetString()!);
            // The first request may have to make the file, while the second may find it made. Both
            // must give the listed tag.
            for (var time = 0; time < 2; time++)
            {
                using var answer = await Get(name, tag);
                Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
                Assert.Equal(tag, answer.Headers.GetValues("ETag").Single());
                Assert.True((await answer.Content.ReadAsByteArrayAsync()).Length > 100, name);
            }
            // A tag that no longer fits is answered with 412 and not with other content than the
            // client asked for.
            using var outdated = await Get(name, "\"of another version\"");
            Assert.Equal(HttpStatusCode.PreconditionFailed, outdated.StatusCode);
        }
        // A plain ".." is resolved by the client before it sends, but an encoded slash goes out as
        // it stands, so the server has to deal with it. The empty name asks for the folder itself.
        // None of them is a listed file, so the answer is 404.
        foreach (var name in new[]
        {
            "", "nothing.png", "../players.db", "%2e%2e/players.db", "..%2fplayers.db", "cards/..%2f..%2fplayers.db",
        })
        {
            using var answer = await http.GetAsync(name);
            Assert.Equal(HttpStatusCode.NotFound, answer.StatusCode);
        }

        async Task<HttpResponseMessage> Get(string name, string tag)
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, name);
            // The tag is sent exactly as it is listed, without a check of its form.
            request.Headers.TryAddWithoutValidation("If-Match", tag);
            return await http.SendAsync(request);
        }
    }
}
