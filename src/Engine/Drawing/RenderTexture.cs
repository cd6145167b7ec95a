namespace Engine;

/// <summary>A picture that a camera draws into; the dots in memory stay empty.</summary>
public sealed class RenderTexture(int width, int height, string name = "") : Texture(width, height, name, []);
