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
    public void A_picture_that_the_graphics_card_has_is_read_again_when_somebody_asks_but_a_changed_one_stays()
    {
        Resources.Files = ContentFiles.Shipped;
        var picture = Resources.Find<Texture>("item/503")!;
        var (x, y) = (picture.Width / 2, picture.Height / 2);
        var dot = picture[x, y];
        picture.LetGo();
        Assert.Equal(dot, picture[x, y]);

        picture[x, y] = new(1, 2, 3);
        picture.LetGo();
        Assert.Equal(new Pixel(1, 2, 3), picture[x, y]);
    }
}
