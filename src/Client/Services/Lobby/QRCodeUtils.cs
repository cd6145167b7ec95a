using System.Runtime.InteropServices;
using Engine;
using ZXing;
using ZXing.Common;
using ZXing.QrCode;

namespace Client;

/// <summary>Creates and reads QR codes.</summary>
public static class QRCodeUtils
{
    /// <summary>All codes of the game start with the prefix, followed by their kind and a colon.</summary>
    public const string QR_PREFIX = "tumblix:", QR_TEAM = "team", QR_PLAYER = "player";

    const int Size = 256;

    public static string ToQRCode(string kind, object content) => FormattableString.Invariant($"{QR_PREFIX}{kind}:{content}");

    /// <summary>Returns an image of a QR code, or null if the text is empty.</summary>
    public static Texture? GenerateTexture(string text)
    {
        if (text == "") return null;
        var texture = new Texture(Size, Size, text) { Smooth = false };
        Encode(text, Size, Size).CopyTo(texture.Pixels);
        texture.Apply();
        return texture;
    }

    /// <summary>Returns the pixels of a QR code, row by row from the bottom.</summary>
    public static Pixel[] Encode(string text, int width, int height)
    {
        var code = new QRCodeWriter().encode(text, BarcodeFormat.QR_CODE, width, height);
        var pixels = new Pixel[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[(height - 1 - y) * width + x] = code[x, y] ? new Pixel(0, 0, 0) : new Pixel(255, 255, 255);
        return pixels;
    }

    /// <summary>Returns the text of the QR code in an image, or "" if there is none.</summary>
    public static string Decode(Texture image)
    {
        var pixels = new Pixel[image.Width * image.Height];
        for (var y = 0; y < image.Height; y++)
            image.Pixels.Slice(y * image.Width, image.Width).CopyTo(pixels.AsSpan((image.Height - 1 - y) * image.Width));
        var bytes = MemoryMarshal.AsBytes<Pixel>(pixels).ToArray();
        var luminance = new RGBLuminanceSource(bytes, image.Width, image.Height, RGBLuminanceSource.BitmapFormat.RGBA32);
        return new QRCodeReader().decode(new BinaryBitmap(new HybridBinarizer(luminance)))?.Text ?? "";
    }
}
