using System.Globalization;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Reads shapes from Wavefront OBJ files: positions, normals, places on the texture and faces. Everything else in them is skipped.
/// </summary>
static class ObjImporter
{
    /// <param name="flipX">Mirrors the positions, for files that were made with the other hand in mind.</param>
    /// <exception cref="FormatException">The file is damaged.</exception>
    public static Mesh ParseFile(string entireText, bool flipX)
    {
        List<Vector3> positions = [], normals = [];
        List<Vector2> places = [];
        List<Vector3> cornerPositions = [], cornerNormals = [];
        List<Vector2> cornerPlaces = [];
        List<int> triangles = [];
        foreach (var line in entireText.AsSpan().EnumerateLines())
        {
            var words = new Words(line);
            switch (words.Next())
            {
                case "v":
                    positions.Add(new Vector3(flipX ? -words.Number() : words.Number(), words.Number(), words.Number()));
                    break;
                case "vn":
                    normals.Add(new Vector3(words.Number(), words.Number(), words.Number()));
                    break;
                case "vt":
                    places.Add(new Vector2(words.Number(), words.Number()));
                    break;
                case "f":
                    var first = cornerPositions.Count;
                    for (var corner = words.Next(); corner.Length > 0; corner = words.Next())
                    {
                        var (position, place, normal) = NumbersOf(corner);
                        cornerPositions.Add(Find(positions, position));
                        cornerPlaces.Add(Find(places, place));
                        cornerNormals.Add(Find(normals, normal));
                        // Faces are cut into a fan around their first corner.
                        if (cornerPositions.Count - first >= 3)
                            triangles.AddRange([first, cornerPositions.Count - 2, cornerPositions.Count - 1]);
                    }
                    break;
            }
        }
        return new Mesh([.. cornerPositions], [.. cornerNormals], [.. cornerPlaces], [.. triangles]);
    }

    /// <summary>A corner is written "position/place/normal". Only the first is always there.</summary>
    static (int Position, int Place, int Normal) NumbersOf(ReadOnlySpan<char> corner)
    {
        Span<int> numbers = [0, 0, 0];
        var part = 0;
        foreach (var range in corner.Split('/'))
            if (part < numbers.Length)
                numbers[part++] = corner[range].IsEmpty ? 0 : int.Parse(corner[range], CultureInfo.InvariantCulture);
        return numbers[0] == 0 ? throw new FormatException("A corner has no position.") : (numbers[0], numbers[1], numbers[2]);
    }

    /// <summary>They are counted from 1; 0 is none.</summary>
    static T Find<T>(List<T> items, int number) where T : struct =>
        number == 0 ? default
            : number > 0 && number <= items.Count ? items[number - 1]
            : throw new FormatException($"There is no number {number}.");

    ref struct Words(ReadOnlySpan<char> line)
    {
        ReadOnlySpan<char> _rest = line;

        /// <summary>The next word, or an empty one at the end of the line.</summary>
        public ReadOnlySpan<char> Next()
        {
            _rest = _rest.TrimStart();
            var end = _rest.IndexOfAny(' ', '\t');
            var word = end < 0 ? _rest : _rest[..end];
            _rest = _rest[word.Length..];
            return word;
        }

        public float Number() => float.Parse(Next(), CultureInfo.InvariantCulture);
    }
}
