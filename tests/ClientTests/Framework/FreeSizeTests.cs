/*
 * Checks how elements that take their size from their children are sized and how they place those
 * children. The tests build boxes under the inherited canvas, set the fields of a column, row,
 * grid, wrap or text element, call Resize or ResizeTree and compare sizes and positions with exact
 * numbers. Positions are those of centres, with y pointing up. Two tests also run frames, to see
 * that a size follows a change and then settles.
 */
using System.Numerics;
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class FreeSizeTests : InterfaceTest
{
    static T Create<T>(string name, SceneObject parent) where T : Component, new() => AddBox(name, parent, 0, 0, 10, 10).Add<T>();

    static Vector2[] Positions(Component element) =>
        [.. element.Obj.Children.Where(child => child.Active).Select(child => child.Area!.AnchoredPosition)];

    [Fact]
    public void Columns_and_rows_fit_their_visible_children()
    {
        var column = Create<FreeSizeCol>("column", canvas);
        column.mySpacing = 5;
        column.myItemAlignment = TextAlign.Right;
        column.myAlign = UIAlignment.TopCenter;
        column.Resize();
        Assert.Equal(new(10, 10), column.Obj.Area!.Size);
        // The widest box, 80, sets the width. The height is 20 + 30 + 40 plus two gaps of 5, so
        // 100: the hidden box below must add neither size nor a gap.
        foreach (var height in new[] { 20, 30, 40 }) AddBox("", column.Obj, 0, 0, height * 2, height);
        AddBox("hidden", column.Obj, 0, 0, 500, 500).Active = false;
        column.Resize();
        Assert.Equal(new(80, 100), column.Obj.Area.Size);
        // Right alignment puts the box 40 wide at (80 - 40) / 2 = 20, and its centre is at 50 - 20
        // / 2 = 40.
        Assert.Equal([new(20, 40), new(10, 10), new(0, -30)], Positions(column));
        // The top edge stays in place.
        Assert.Equal(new(0, -45), column.Obj.Area.AnchoredPosition);

        var row = Create<FreeSizeRow>("row", canvas);
        row.mySpacing = 10;
        row.myItemAlignment = VerAlignment.Buttom;
        // The boxes need 20 + 10 + 30 = 60, so this minimum decides the width, and they are packed
        // from the left edge at -50.
        row.myMinWidth = 100;
        AddBox("", row.Obj, 0, 0, 20, 40);
        AddBox("", row.Obj, 0, 7, 30, 20);
        row.Resize();
        Assert.Equal(new(100, 40), row.Obj.Area!.Size);
        Assert.Equal([new(-40, 0), new(-5, -10)], Positions(row));
        row.Obj.Children[1].Area!.AnchoredPosition = new(0, 7);
        // Free leaves the vertical direction alone, so the 7 and the 90 survive, whereas Buttom
        // replaced the same 7 with -10.
        row.myItemAlignment = VerAlignment.Free;
        row.Obj.Area.Height = 90;
        row.Resize();
        Assert.Equal((90, 7), (row.Obj.Area.Height, row.Obj.Children[1].Area!.AnchoredPosition.Y));

        foreach (var child in column.Obj.Children) child.Active = false;
        column.myMinHeight = 12;
        column.Resize();
        Assert.Equal(new(0, 12), column.Obj.Area.Size);
    }

    [Theory]
    [InlineData(false, 0, 200, 30), InlineData(false, 7, 200, 165), InlineData(true, 0, 50, 100), InlineData(true, 7, 330, 100)]
    public void Grids_keep_the_cells_of_hidden_children(bool columnsFirst, int childCount, float width, float height)
    {
        var obj = AddBox("grid", canvas, 0, 0, 200, 100);
        var grid = obj.Add<Grid>();
        grid.Cell = new(40, 30);
        grid.Spacing = new(40, 5);
        grid.Padding = new(20, 10, 30, 20);
        grid.ColumnsFirst = columnsFirst;
        var element = obj.Add<FreeSizeGrid>();
        element.myGrid = grid;
        // The first child is hidden but keeps its cell. Inside the padding, 200 - 20 - 30 = 150
        // holds two columns, so 7 cells need four rows: 4 * 30 + 3 * 5 + 10 + 20 = 165. Six cells
        // would give 130.
        for (var i = 0; i < childCount; i++) AddBox("", obj, 0, 0, 10, 10).Active = i > 0;
        element.Resize();
        Assert.Equal(new(width, height), obj.Area!.Size);
    }

    [Fact]
    public void A_nested_change_resizes_all_elements_up_to_the_outermost()
    {
        var wrap = Create<FreeSizeWrap>("wrap", canvas);
        (wrap.myPaddingLeft, wrap.myPaddingRight) = (1, 2);
        (wrap.myPaddingTop, wrap.myPaddingButtom) = (3, 4);
        var row = Create<FreeSizeRow>("row", wrap.Obj);
        wrap.myChild = row.Obj;
        AddBox("picture", row.Obj, 0, 0, 50, 50);
        var column = Create<FreeSizeCol>("column", row.Obj);
        var resized = new List<string>();
        foreach (var element in new FreeSizeBase[] { wrap, row, column }) element.OnResize += e => resized.Add(e.Obj.Name);
        var part = AddBox("part", column.Obj, 0, 0, 100, 200);
        column.ResizeTree();
        // Inner elements come first, because an outer one needs their new sizes.
        Assert.Equal(["column", "row", "wrap"], resized);
        Assert.Equal(new(153, 207), wrap.Obj.Area!.Size);
        // Unequal padding shifts the row off the centre: (1 - 2) / 2 across and (4 - 3) / 2 up.
        Assert.Equal(new(-0.5f, 0.5f), row.Obj.Area!.AnchoredPosition);

        column.myAutoResize = true;
        Loop.Run(0.1);
        resized.Clear();
        part.Area!.Height = 100;
        part.Area.Width = 70;
        AddBox("other", column.Obj, 0, 0, 10, 20);
        Loop.Step(0.02);
        Assert.Equal(new(123, 127), wrap.Obj.Area.Size);
        Loop.Run(0.1);
        // The log is emptied once the sizes have settled, so a resize that keeps triggering
        // another one shows up here.
        resized.Clear();
        Loop.Run(0.1);
        Assert.Empty(resized);
    }

    [Fact]
    public void A_text_grows_to_its_maximum_width_and_then_wraps()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Resources.Reset();
        var text = new SceneObject("text", canvas).Add<Text>();
        var element = text.Obj.Add<FreeSizeText>();
        element.myText = text;
        element.myFilter = text.Obj.Add<FitContent>();
        element.myMaxWidth = 200;
        var shortSize = Measure("Short words");
        var longSize = Measure(string.Join(' ', Enumerable.Repeat("Long words", 10)));
        Assert.InRange(shortSize.X, 60, 199);
        Assert.Equal(200, longSize.X);
        Assert.True(longSize.Y > shortSize.Y * 4);
        // The width has to shrink again after it has been held at the maximum.
        Assert.Equal(shortSize, Measure("Short words"));

        Vector2 Measure(string content)
        {
            text.Content = content;
            element.ResizeTree();
            var size = text.Obj.Area!.Size;
            // The size must not change in the next frames.
            Loop.Run(0.1);
            Assert.Equal(size, text.Obj.Area.Size);
            return size;
        }
    }
}
