using Engine;

namespace Client;

/// <summary>Carries one language's version of a picture.</summary>
public sealed class MultiLanguageTextureHolder : Component
{
    public Texture? myTexture;
}
