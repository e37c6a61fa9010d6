namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// A shape in space, made of triangles. Each corner of a face has a position, a normal and a place on the texture of its own.
/// </summary>
/// <param name="Triangles">Three numbers of corners for each triangle.</param>
public sealed record Mesh(Vector3[] Vertices, Vector3[] Normals, Vector2[] UV, int[] Triangles);
