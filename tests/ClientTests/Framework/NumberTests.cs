/*
 * Checks two ways of showing a number, as a row of sprites and as pixels copied into a texture,
 * and an animation that slides a texture. The number tests first show a longer number, so that
 * leftovers of it would be noticed. The animation test runs one object through several settings in
 * turn, so each step depends on the state that the previous one left.
 */
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class NumberTests : InterfaceTest
{
    [Theory]
    [InlineData("42", "4 2", 3), InlineData("007", "7", 0), InlineData("many", "", 0), InlineData("", "", 0)]
    public void A_number_is_centred_in_its_container(string text, string digits, float step)
    {
        var setter = new SceneObject("price").Add<SpriteNumberSetter>();
        setter.myContainer = new SceneObject("digits", setter.Obj);
        setter.myFontSize = 2;
        setter.myCharSpace = 1;
        setter.myNumSprites = [.. Enumerable.Range(0, 10).Select(digit => new Sprite(new Texture(250, 100, $"{digit}")))];
        // Five digits come first, so the surplus ones must be gone after the next call. Text that
        // is no number leaves nothing, and leading zeros are dropped.
        setter.Set("12345");
        setter.Set(text);
        Loop.Step(0.02);
        var shown = setter.myContainer.Children;
        Assert.Equal(digits, string.Join(' ', shown.Select(digit => digit.Get<SpriteRenderer>()!.Sprite!.Name)));
        // A digit is 2.5 wide at size 1, so the distance between two digits is (1 + 2.5 * 2) / 2.
        for (var i = 0; i < shown.Count; i++) Assert.Equal((i - (shown.Count - 1) / 2f) * step, shown[i].LocalPosition.X);
    }

    [Theory, InlineData(7, 22, "7"), InlineData(42, 12, "42"), InlineData(12345, 0, "123")]
    public void A_number_is_cut_off_where_its_texture_ends(int number, int start, string visible)
    {
        // Tiles of 24 x 12 pixels in two columns of five. Each digit fills 20 x 8 pixels, whose red value is the digit itself.
        var sheet = new Texture(48, 60);
        // The digit picks its tile by column, digit / 5, and row, digit % 5, with a margin of 2.
        // Digit 7 thus starts at x = 24 + 2 and y = 2 * 12 + 2.
        for (var digit = 0; digit < 10; digit++)
            for (var x = 0; x < 20; x++)
                for (var y = 0; y < 8; y++) sheet[digit / 5 * 24 + 2 + x, digit % 5 * 12 + 2 + y] = new((byte)digit, 0, 0);
        var painter = new SceneObject("painter").Add<NumberTexture>();
        painter.mySourceTex = sheet;
        painter.myTiles = new(2, 5);
        painter.myNumberSize = new(20, 8);
        painter.myTexSize = new(64, 32);
        painter.GetTexture(88888);
        var texture = painter.GetTexture(number);
        Assert.Same(texture, painter.GetTexture(number));
        var row = Enumerable.Range(0, 64).Select(x => texture[x, 16]).ToArray();
        // The number is centred: 7 starts at (64 - 20) / 2 = 22. Five digits would need 100
        // pixels, so they start at 0 and only the three that fit completely are drawn.
        Assert.Equal(start, Array.FindIndex(row, pixel => pixel.A > 0));
        // Reads the pixel in the middle of each digit, whose red value names the digit.
        Assert.Equal(visible, string.Concat(visible.Select((_, i) => row[start + i * 20 + 10].R)));
        Assert.Equal(visible.Length * 20 * 8, texture.Pixels.ToArray().Count(pixel => pixel.A > 0));
    }

    [Fact]
    public void A_texture_slides_once_or_in_a_loop()
    {
        var slide = new SceneObject("plate").Add<UVAnimation>();
        var renderer = slide.Obj.Add<SpriteRenderer>();
        renderer.SharedMaterials = [Material.Default];
        slide.myRenderer = renderer;
        slide.mySpeed = new(0.5f, 0);
        slide.myRangeX = new(0.2f, 0.6f);
        float Offset() => renderer.Material!.GetTextureOffset("_MainTex").X;
        Loop.Run(1);
        // Nothing moves while the renderer counts as invisible, until myUpdateInvisible is set.
        Assert.Equal(0, slide.myOffset.X);
        slide.myUpdateInvisible = true;
        Loop.Run(1);
        // The speed is a share of the range per second: after one second the offset is 0.2 + 0.5 *
        // (0.6 - 0.2) = 0.4. Without a loop it then stops at 0.6.
        Assert.Equal(0.4f, Offset(), 0.01f);
        Loop.Run(3);
        Assert.Equal(0.6f, Offset(), 0.01f);
        slide.Reset();
        Loop.Run(1);
        Assert.Equal(0.4f, Offset(), 0.01f);
        slide.myLoop = true;
        Loop.Run(2);
        // Progress was 0.5 and two more seconds add 1, so it wraps from 1.5 to 0.5.
        Assert.Equal(0.5f, slide.myOffset.X, 0.02f);
        slide.Stop();
        Loop.Run(1);
        Assert.Equal(0.5f, slide.myOffset.X, 0.02f);
    }
}
