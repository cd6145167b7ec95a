/*
 * Checks the triangles and batches that a Painter produces, without a window or graphics driver.
 * xUnit creates the class anew for each test, so the constructor hands each one a fresh painter
 * that has already begun. Tests paint and then read BatchCount or call MeasurePainted, which
 * finishes the painting. To paint again after that, a test has to call Begin first.
 */
using System.Numerics;
using Base;
using Engine;

namespace EngineTests.Drawing;

public class PainterTests
{
    readonly Painter painter = new();

    public PainterTests() => painter.Begin();

    static Texture CreateTexture() => new(16, 16, "test");

    (Vector2 Min, Vector2 Max, float Area) MeasurePainted()
    {
        // Goes through the indices, so vertices that no triangle uses don't count. Overlapping
        // triangles are counted twice, and Aggregate throws if nothing was painted.
        var (vertices, indices, _) = painter.Finish();
        var positions = indices.ToArray().Select(index => vertices.Span[(int)index].Position);
        var corners = positions.Select(position => new Vector2(position.X, position.Y)).ToArray();
        return (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max), corners.Chunk(3).Sum(Area));

        static float Area(Vector2[] triangle)
        {
            var a = triangle[1] - triangle[0];
            var b = triangle[2] - triangle[0];
            // Half the cross product; without its sign, the winding of the triangle doesn't
            // matter.
            return MathF.Abs(a.X * b.Y - a.Y * b.X) / 2;
        }
    }

    [Fact]
    public void Images_of_one_material_are_drawn_together_unless_another_one_lies_between_them()
    {
        var grey = new Material("UI/Grey");
        var texture = CreateTexture();
        for (var i = 0; i < 50; i++)
        {
            painter.Material = null;
            painter.DrawImage(texture, new(i * 20, 0, 18, 18), Colour.White);
            painter.Material = grey;
            painter.DrawImage(texture, new(i * 20 + 4, 4, 8, 8), Colour.White);
        }
        Assert.Equal(2, painter.BatchCount);

        // This image covers the first grey one exactly, so it can't join the plain batch beneath
        // without being hidden.
        painter.Material = null;
        painter.DrawImage(texture, new(4, 4, 8, 8), Colour.White);
        Assert.Equal(3, painter.BatchCount);
    }

    [Fact]
    public void A_clip_hides_everything_outside_even_when_it_is_rotated()
    {
        painter.Transform = Matrix4x4.CreateRotationZ(MathF.PI / 4);
        painter.PushClip(new(0, 0, 10, 10));
        // Only the part from 0 to 5 on both axes lies in the clip, which gives 5 * 5 = 25. The
        // next rectangle lies outside and adds nothing.
        painter.FillRect(new(-5, -5, 10, 10), Colour.White);
        painter.FillRect(new(20, 20, 10, 10), Colour.White);
        painter.PopClip();
        Assert.Equal(25, MeasurePainted().Area, 0.01f);
    }

    [Theory]
    [InlineData(FillFrom.Left, 0.25f)]
    [InlineData(FillFrom.Top, 0.6f)]
    [InlineData(FillFrom.Clockwise, 0.125f)]
    [InlineData(FillFrom.Clockwise, 0.75f)]
    [InlineData(FillFrom.Anticlockwise, 0.625f)]
    public void A_partly_filled_sprite_covers_the_given_fraction(FillFrom from, float fraction)
    {
        painter.DrawPartial(new Sprite(CreateTexture()), new(10, 10, 40, 40), Colour.White, from, fraction);
        Assert.Equal(1600 * fraction, MeasurePainted().Area, 0.1f);
    }

    [Fact]
    public void A_clockwise_fill_starts_with_the_upper_right_quarter()
    {
        painter.DrawPartial(new Sprite(CreateTexture()), new(0, 0, 40, 40), Colour.White, FillFrom.Clockwise, 0.25f);
        var (min, max, _) = MeasurePainted();
        Assert.Equal((new Vector2(20, 20), new Vector2(40, 40)), (min, max));
    }

    [Fact]
    public void A_sliced_sprite_extends_by_its_overhang_and_shrinks_its_corners_when_it_is_small()
    {
        var sprite = new Sprite(new Texture(40, 40)) { Slices = new(10, 10, 10, 10), Overhang = new(2, 2, 2, 6) };
        painter.DrawSprite(sprite, new(0, 0, 100, 50), Colour.White);
        var (min, max, area) = MeasurePainted();
        // The fourth overhang is the one at the bottom: 50 + 2 + 6 = 58 high, and 100 + 2 + 2 =
        // 104 wide.
        Assert.Equal((new Vector2(-2, -6), new Vector2(102, 52)), (min, max));
        Assert.Equal(104 * 58, area, 1f);

        painter.Begin();
        // With the overhang this is 10 * 10, too small for two corners of 10 side by side.
        // Unshrunk corners would overlap and raise the sum above 100.
        painter.DrawSprite(sprite, new(0, 0, 6, 2), Colour.White);
        Assert.Equal(100, MeasurePainted().Area, 0.1f);
    }

    [Fact]
    public void Painting_the_same_again_allocates_no_memory()
    {
        var sprite = new Sprite(CreateTexture()) { Slices = new(4, 4, 4, 4) };
        // The first two rounds may still allocate, for example while buffers grow; only the third
        // is measured.
        Paint();
        Paint();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Paint();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Paint()
        {
            painter.Begin();
            painter.PushClip(new(0, 0, 500, 300));
            // The sprites start inside the clip, cross its right edge from i = 45 on, and lie
            // outside from i = 50 on.
            for (var i = 0; i < 150; i++) painter.DrawPartial(sprite, new(i * 10, i * 5, 60, 40), Colour.White, FillFrom.Clockwise, 0.7f);
            painter.PopClip();
            painter.Finish();
        }
    }
}
