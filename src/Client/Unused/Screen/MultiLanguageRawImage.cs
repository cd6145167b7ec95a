/*
 * Copies the texture of a template, found by myKey through the base class, to the image on this
 * object, at the start and at each Refresh.
 */
using Engine;

namespace Client;

/// <summary>Shows a different image for each language.</summary>
public sealed class MultiLanguageRawImage : MultiLanguageUI
{
    public string myKey = "";

    RawImage? myCacheRawImage;

    protected override void WhenStarted() => Refresh();

    protected override void Refresh()
    {
        myCacheRawImage ??= Obj.Get<RawImage>();
        // If the image or the template is missing, the present texture stays.
        if (myCacheRawImage != null && FindForLanguage<RawImage>("Image", myKey) is { } source) myCacheRawImage.Texture = source.Texture;
    }
}
