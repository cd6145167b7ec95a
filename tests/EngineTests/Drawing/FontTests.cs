using System.Numerics;
using System.Text;
using Base;
using Engine;

namespace EngineTests.Drawing;

public class FontTests
{
    static readonly Lazy<Font> display = new(() => Font.Load(ContentFiles.Shipped, "Bundles/Font/display"));

    [Fact]
    public void Digits_are_equally_wide_and_widths_grow_with_the_size()
    {
        var font = display.Value;
        Assert.Single("0123456789".Select(digit => font.Advance(new Rune(digit), 30)).Distinct());
        Assert.Equal(font.Width("Victory", 20) * 3, font.Width("Victory", 60), 0.001f);
        Assert.InRange(font.Advance(new Rune('M'), 100), 50, 120);
        Assert.InRange(font.LineHeight(100), 90, 180);
    }

    [Fact]
    public void Characters_come_from_the_first_file_that_has_them()
    {
        Assert.True(display.Value.Has(new Rune('，')));
        Assert.True(display.Value.Has(new Rune('A')));
        Assert.False(display.Value.Has(new Rune(0x1F600)));
        // A character that no file has is drawn as a box.
        Assert.Equal(display.Value.Width("□□", 20), display.Value.Width("ไ\U0001F600", 20));
    }

    [Fact]
    public void Text_covers_its_box_and_stays_on_the_baseline()
    {
        const float outline = 10;
        var (left, right, bottom) = Extent();
        Assert.Equal(50, left, 8f);
        Assert.Equal(50 + display.Value.Width("HOH", 100), right, 8f);
        Assert.Equal(20, bottom, 4f);
        var (outerLeft, outerRight, outerBottom) = Extent(new TextOutline(outline * 2, Colour.Black));
        Assert.Equal((left - outline, right + outline, bottom - outline), (outerLeft, outerRight, outerBottom));

        static (float Left, float Right, float Bottom) Extent(params ReadOnlySpan<TextOutline> outlines)
        {
            var painter = new Painter();
            painter.Begin();
            painter.DrawText(display.Value, "HOH", 100, new(50, 20), Colour.White, outlines);
            var corners = painter.Finish().Vertices.ToArray().Select(vertex => vertex.Position).ToList();
            return (corners.Min(corner => corner.X), corners.Max(corner => corner.X), corners.Min(corner => corner.Y));
        }
    }

    [Fact]
    public void A_distance_field_contains_the_distance_to_the_edge()
    {
        const int side = 40;
        var square = new byte[side * side];
        for (var y = 15; y < 25; y++) square.AsSpan(y * side + 15, 10).Fill(255);
        var field = new byte[square.Length];
        Vector2 a = new(15, 15), b = new(25, 15), c = new(25, 25), d = new(15, 25);
        // A line inside the shape, as where two strokes overlap, isn't an edge.
        DistanceField.Create(square, side, side, [(a, b), (b, c), (c, d), (d, a), (new(20, 17), new(20, 23))], field);
        Assert.Equal(4.5f, Distance(10, 20), 0.05f);
        Assert.Equal(-2.5f, Distance(17, 20), 0.05f);
        Assert.Equal(-4, Distance(20, 20), 0.05f);
        Assert.Equal(MathF.Sqrt(4.5f * 4.5f * 2), Distance(10, 10), 0.05f);

        float Distance(int x, int y) =>
            (DistanceField.Edge - field[y * side + x] / 255f) * (DistanceField.InsidePixels + DistanceField.OutsidePixels);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void A_broken_font_file_is_named_in_the_error(int length)
    {
        var folder = Directory.CreateTempSubdirectory();
        var file = Path.Combine(folder.FullName, "letters.ttf");
        File.WriteAllBytes(file, new byte[length]);
        Assert.Contains("letters.ttf", Assert.Throws<InvalidDataException>(() => Font.FromFiles("x", file)).Message);
        folder.Delete(recursive: true);
    }
}
