using System.Runtime.InteropServices;
using Engine;
using ZXing;
using ZXing.Common;
using ZXing.QrCode;

namespace Client;

/// <summary>Writes and reads the codes that phones and cameras can scan.</summary>
public static class QRCodeUtils
{
    /// <summary>All codes of the game begin so; their kind and a colon follow.</summary>
    public const string QR_PREFIX = "tumblix:", QR_TEAM = "team", QR_PLAYER = "player";

    const int Size = 256;

    public static string ToQRCode(string kind, object content) => FormattableString.Invariant($"{QR_PREFIX}{kind}:{content}");

    /// <summary>The picture of a text's code; none for an empty text.</summary>
    public static Texture? GenerateTexture(string text)
    {
        if (text == "") return null;
        var texture = new Texture(Size, Size, text) { Smooth = false };
        Encode(text, Size, Size).CopyTo(texture.Pixels);
        texture.Apply();
        return texture;
    }

    /// <summary>The dots of a code, row by row from the bottom.</summary>
    public static Pixel[] Encode(string text, int width, int height)
    {
        var code = new QRCodeWriter().encode(text, BarcodeFormat.QR_CODE, width, height);
        var dots = new Pixel[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                dots[(height - 1 - y) * width + x] = code[x, y] ? new Pixel(0, 0, 0) : new Pixel(255, 255, 255);
        return dots;
    }

    /// <summary>The text of a code that is seen in a picture; "" when there is none.</summary>
    public static string Decode(Texture picture)
    {
        var dots = new Pixel[picture.Width * picture.Height];
        for (var y = 0; y < picture.Height; y++)
            picture.Pixels.Slice(y * picture.Width, picture.Width).CopyTo(dots.AsSpan((picture.Height - 1 - y) * picture.Width));
        var bytes = MemoryMarshal.AsBytes<Pixel>(dots).ToArray();
        var seen = new RGBLuminanceSource(bytes, picture.Width, picture.Height, RGBLuminanceSource.BitmapFormat.RGBA32);
        return new QRCodeReader().decode(new BinaryBitmap(new HybridBinarizer(seen)))?.Text ?? "";
    }
}
