/*
 * Takes room codes from text to picture and back with QRCodeUtils, and checks which scanned texts
 * QRCodeManager hands to the listener registered for their kind.
 */
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>Codes that lead into rooms.</summary>
public sealed class CodeTests : HostTest
{
    [Fact]
    public void A_code_can_be_read_from_a_photo()
    {
        var code = QRCodeUtils.ToQRCode(QRCodeUtils.QR_TEAM, 48213);
        Assert.Equal("tumblix:team:48213", code);
        // A little aside, as a camera sees it.
        var photo = new Texture(640, 480);
        photo.Fill(0, 0, 640, 480, new(0.5f, 0.4f, 0.3f));
        // The code has to survive an off-centre position, a plain background and the losses of
        // JPEG.
        photo.Copy(QRCodeUtils.GenerateTexture(code)!.Pixels, 256, 300, 90);
        Assert.Equal(code, QRCodeUtils.Decode(Texture.Decode(photo.ToJpeg(), "photo")));
        Assert.Equal("", QRCodeUtils.Decode(new Texture(64, 64)));
        Assert.Null(QRCodeUtils.GenerateTexture(""));
    }

    /// <summary>
    /// Only the first two colons separate, so the content may contain more. Empty content is still
    /// delivered as an empty string; null means that the listener was not called, because a part is
    /// missing or the prefix or kind differs.
    /// </summary>
    [Theory]
    [InlineData("tumblix:team:42", "42")]
    [InlineData("tumblix:team:a:b", "a:b")]
    [InlineData("tumblix:team:", "")]
    [InlineData("tumblix:team", null)]
    [InlineData("tumblix::5", null)]
    [InlineData("tumblix:player:7", null)]
    [InlineData("team:42", null)]
    public void What_is_scanned_goes_to_whoever_knows_its_kind(string text, string? content)
    {
        var codes = new SceneObject("codes").Add<QRCodeManager>();
        string? heard = null;
        codes.RegisterListener("team", said => heard = said);
        codes.OnQRCode(text);
        Assert.Equal(content, heard);
    }
}
