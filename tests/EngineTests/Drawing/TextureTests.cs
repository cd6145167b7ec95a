/*
 * Checks how textures are encoded, decoded and released. Decode has to refuse bad data with an
 * InvalidDataException that contains the given name; any other exception fails these tests. Pixels
 * are addressed from the lower left corner.
 */
using Base;
using Engine;

namespace EngineTests.Drawing;

public class TextureTests : EngineTest
{
    [Fact]
    public void A_texture_can_be_encoded_and_decoded_and_starts_with_its_lower_left_pixel()
    {
        var texture = new Texture(5, 3, "small");
        // Only the part inside the texture is filled, pixels (0, 0) and (1, 0), so (2, 0) stays
        // transparent.
        texture.Fill(-2, -2, 4, 3, new Colour(1, 0, 0));
        // The second of these pixels is expected at (4, 2), the upper right corner.
        texture.Copy([new(1, 2, 3), new(4, 5, 6)], 1, 4, 1);
        var decoded = Texture.Decode(texture.ToPng(), "small");
        Assert.Equal(texture.Pixels.ToArray(), decoded.Pixels.ToArray());
        Assert.Equal(new Pixel(255, 0, 0), decoded[1, 0]);
        Assert.Equal(new Pixel(4, 5, 6), decoded[4, 2]);
        Assert.Equal(new Pixel(0, 0, 0, 0), decoded[2, 0]);
    }

    [Fact]
    public void A_broken_or_absurdly_large_image_is_named_in_the_error()
    {
        var png = new Texture(4, 4).ToPng();
        var huge = (byte[])png.Clone();
        // A PNG stores its width from byte 16 and its height from byte 20, highest byte first, so
        // both now exceed two billion.
        huge[16] = huge[20] = 0x7F;
        foreach (var bad in new[] { new byte[100], png[..40], huge, [] })
            Assert.Contains("duck", Assert.Throws<InvalidDataException>(() => Texture.Decode(bad, "duck")).Message);
        Assert.Throws<InvalidDataException>(() => new Texture(100000, 100000));
    }

    /// <summary>There is no time limit, because ./test stops and reports tests that hang.</summary>
    [Fact]
    public void Thousands_of_damaged_images_are_decoded_or_refused_without_blocking_the_game()
    {
        // The fixed seed repeats the same damage in each run, so a failure can be reproduced.
        var random = new Random(1);
        var texture = new Texture(24, 24);
        foreach (ref var pixel in texture.Pixels) pixel = new((byte)random.Next(256), (byte)random.Next(256), 0);
        // The header promises more data than there is.
        Assert.False(CanDecode([0xFF, 0xD8, 0xFF, 0xE0, 0xFF, 0xFF, .. new byte[10]]));
        // At least one of the 3000 files must be decoded and at least one refused, or else the
        // damage would test only one of the two outcomes.
        foreach (var whole in new[] { texture.ToPng(), texture.ToJpeg() })
            Assert.InRange(Enumerable.Range(0, 3000).Count(_ => CanDecode(Damage(whole, random))), 1, 2999);

        static bool CanDecode(byte[] file)
        {
            try
            {
                return Texture.Decode(file, "duck").Width > 0;
            }
            catch (InvalidDataException)
            {
                return false;
            }
        }
    }

    [Fact]
    public void Released_pixels_are_read_again_when_needed_but_changed_ones_are_not_released()
    {
        Resources.Files = ContentFiles.Shipped;
        var texture = Resources.Find<Texture>("item/503")!;
        var (x, y) = (texture.Width / 2, texture.Height / 2);
        var pixel = texture[x, y];
        texture.ReleasePixels();
        Assert.Equal(pixel, texture[x, y]);

        // The shipped file doesn't contain this change, so releasing the pixels would lose it.
        texture[x, y] = new(1, 2, 3);
        texture.ReleasePixels();
        Assert.Equal(new Pixel(1, 2, 3), texture[x, y]);
    }
}
