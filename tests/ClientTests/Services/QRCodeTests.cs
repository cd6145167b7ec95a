/*
 * Makes a code text for a team and its image, reads the image back from a JPEG, and hands scanned
 * texts to a listener. A text consists of a prefix, a kind and a content. Only the first two
 * colons divide it, so "a:b" is a whole content.
 */
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>QR codes that lead to team rooms.</summary>
public sealed class QRCodeTests : HostTest
{
    [Fact]
    public void A_QR_code_can_be_read_from_a_photo()
    {
        var code = QRCodeUtils.ToQRCode(QRCodeUtils.QR_TEAM, 48213);
        Assert.Equal("tumblix:team:48213", code);
        // The code isn't in the middle, as in an image from a camera.
        var photo = new Texture(640, 480);
        photo.Fill(0, 0, 640, 480, new(0.5f, 0.4f, 0.3f));
        photo.Copy(QRCodeUtils.GenerateTexture(code)!.Pixels, 256, 300, 90);
        Assert.Equal(code, QRCodeUtils.Decode(Texture.Decode(photo.ToJpeg(), "photo")));
        // A picture without a code gives an empty text, not null.
        Assert.Equal("", QRCodeUtils.Decode(new Texture(64, 64)));
        Assert.Null(QRCodeUtils.GenerateTexture(""));
    }

    [Theory]
    [InlineData("tumblix:team:42", "42")]
    [InlineData("tumblix:team:a:b", "a:b")]
    [InlineData("tumblix:team:", "")]
    [InlineData("tumblix:team", null)]
    [InlineData("tumblix::5", null)]
    [InlineData("tumblix:player:7", null)]
    [InlineData("team:42", null)]
    public void A_scanned_code_goes_to_the_listener_for_its_kind(string text, string? content)
    {
        var codes = new SceneObject("codes").Add<QRCodeManager>();
        // Stays null unless the listener gets a text, which tells "tumblix:team" from
        // "tumblix:team:" with its empty content.
        string? received = null;
        codes.RegisterListener("team", value => received = value);
        codes.OnQRCode(text);
        Assert.Equal(content, received);
    }
}
