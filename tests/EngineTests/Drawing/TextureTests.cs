using Base;
using Engine;

namespace EngineTests.Drawing;

public class TextureTests : EngineTest
{
    [Fact]
    public void A_picture_survives_being_written_and_read_with_its_lower_left_dot_first()
    {
        var picture = new Texture(5, 3, "small");
        picture.Fill(-2, -2, 4, 3, new Colour(1, 0, 0));
        picture.Copy([new(1, 2, 3), new(4, 5, 6)], 1, 4, 1);
        var again = Texture.Decode(picture.ToPng(), "small");
        Assert.Equal(picture.Pixels.ToArray(), again.Pixels.ToArray());
        Assert.Equal(new Pixel(255, 0, 0), again[1, 0]);
        Assert.Equal(new Pixel(4, 5, 6), again[4, 2]);
        Assert.Equal(new Pixel(0, 0, 0, 0), again[2, 0]);
    }

    [Fact]
    public void A_broken_or_absurdly_large_picture_is_an_error_with_its_name()
    {
        var png = new Texture(4, 4).ToPng();
        var huge = (byte[])png.Clone();
        huge[16] = huge[20] = 0x7F;
        foreach (var bad in new[] { new byte[100], png[..40], huge, [] })
            Assert.Contains("duck", Assert.Throws<InvalidDataException>(() => Texture.Decode(bad, "duck")).Message);
        Assert.Throws<InvalidDataException>(() => new Texture(100000, 100000));
    }

    [Fact]
    public async Task Thousands_of_damaged_pictures_are_read_or_refused_and_none_holds_up_the_game()
    {
        var random = new Random(1);
        var picture = new Texture(24, 24);
        foreach (ref var dot in picture.Pixels) dot = new((byte)random.Next(256), (byte)random.Next(256), 0);
        await Task.Run(() =>
        {
            // Its head promises more than there is.
            Assert.False(IsRead([0xFF, 0xD8, 0xFF, 0xE0, 0xFF, 0xFF, .. new byte[10]]));
            foreach (var whole in new[] { picture.ToPng(), picture.ToJpeg() })
                Assert.InRange(Enumerable.Range(0, 3000).Count(_ => IsRead(Damaged(whole, random))), 1, 2999);
        }).WaitAsync(TimeSpan.FromSeconds(60));

        static bool IsRead(byte[] file)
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
    public void A_picture_that_the_graphics_card_has_is_read_again_when_somebody_asks_but_a_changed_one_stays()
    {
        Resources.Files = ContentFiles.Shipped;
        var picture = Resources.Find<Texture>("item/503")!;
        var (x, y) = (picture.Width / 2, picture.Height / 2);
        var dot = picture[x, y];
        picture.ReleasePixels();
        Assert.Equal(dot, picture[x, y]);

        picture[x, y] = new(1, 2, 3);
        picture.ReleasePixels();
        Assert.Equal(new Pixel(1, 2, 3), picture[x, y]);
    }
}
