using Engine;

namespace Client;

/// <summary>Shows a picture that each language has its own of.</summary>
public sealed class MultiLanguageRawImage : MultiLanguageUI
{
    public string myKey = "";

    RawImage? myCacheRawImage;

    protected override void WhenStarted() => Refresh();

    protected override void Refresh()
    {
        myCacheRawImage ??= Obj.Get<RawImage>();
        if (myCacheRawImage != null && FindForLanguage<RawImage>("Image", myKey) is { } carrier) myCacheRawImage.Texture = carrier.Texture;
    }
}
