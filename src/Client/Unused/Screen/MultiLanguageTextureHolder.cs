/*
 * Carries the texture that MultiLanguageTexture looks up by key and applies.
 */
using Engine;

namespace Client;

public sealed class MultiLanguageTextureHolder : Component
{
    public Texture? myTexture;
}
