using Engine;

namespace Client;

/// <summary>Gives a thing of the world a picture that each language has its own of.</summary>
public sealed class MultiLanguageTexture : MultiLanguageUI
{
    public string myKey = "";

    Renderer? myCacheRenderer;

    protected override void WhenStarted() => Refresh();

    protected override void Refresh()
    {
        myCacheRenderer ??= Obj.Get<Renderer>();
        if (myCacheRenderer?.Material is { } material && FindForLanguage<MultiLanguageTextureHolder>("Image", myKey) is { } carrier)
            material.MainTexture = carrier.myTexture;
    }
}
