/*
 * Finds a holder by myKey through the base class and puts its texture on the renderer's material,
 * at the start and at each Refresh.
 */
using Engine;

namespace Client;

/// <summary>Gives a scene object a different texture for each language.</summary>
public sealed class MultiLanguageTexture : MultiLanguageUI
{
    public string myKey = "";

    Renderer? myCacheRenderer;

    protected override void WhenStarted() => Refresh();

    protected override void Refresh()
    {
        myCacheRenderer ??= Obj.Get<Renderer>();
        // Without a renderer, material or holder, nothing changes, but a holder whose texture is
        // null does clear the present one.
        if (myCacheRenderer?.Material is { } material && FindForLanguage<MultiLanguageTextureHolder>("Image", myKey) is { } holder)
            material.MainTexture = holder.myTexture;
    }
}
