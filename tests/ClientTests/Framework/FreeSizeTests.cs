using System.Numerics;
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class FreeSizeTests : InterfaceTest
{
    static T Element<T>(string name, SceneObject under) where T : Component, new() => Box(name, under, 0, 0, 10, 10).Add<T>();

    static Vector2[] Places(Component element) =>
        [.. element.Obj.Children.Where(child => child.Active).Select(child => child.Area!.AnchoredPosition)];

    [Fact]
    public void Columns_and_rows_are_as_large_as_what_they_show()
    {
        var column = Element<FreeSizeCol>("column", canvas);
        column.mySpacing = 5;
        column.myItemAlignment = TextAlign.Right;
        column.myAlign = UIAlignment.TopCenter;
        column.Resize();
        Assert.Equal(new(10, 10), column.Obj.Area!.Size);
        foreach (var height in new[] { 20, 30, 40 }) Box("", column.Obj, 0, 0, height * 2, height);
        Box("hidden", column.Obj, 0, 0, 500, 500).Active = false;
        column.Resize();
        Assert.Equal(new(80, 100), column.Obj.Area.Size);
        Assert.Equal([new(20, 40), new(10, 10), new(0, -30)], Places(column));
        // Its top edge stays where it was.
        Assert.Equal(new(0, -45), column.Obj.Area.AnchoredPosition);

        var row = Element<FreeSizeRow>("row", canvas);
        row.mySpacing = 10;
        row.myItemAlignment = VerAlignment.Buttom;
        row.myMinWidth = 100;
        Box("", row.Obj, 0, 0, 20, 40);
        Box("", row.Obj, 0, 7, 30, 20);
        row.Resize();
        Assert.Equal(new(100, 40), row.Obj.Area!.Size);
        Assert.Equal([new(-40, 0), new(-5, -10)], Places(row));
        row.Obj.Children[1].Area!.AnchoredPosition = new(0, 7);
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
    public void Grids_keep_the_cells_of_hidden_children(bool down, int cells, float width, float height)
    {
        var obj = Box("grid", canvas, 0, 0, 200, 100);
        var grid = obj.Add<Grid>();
        grid.Cell = new(40, 30);
        grid.Spacing = new(40, 5);
        grid.Padding = new(20, 10, 30, 20);
        grid.ColumnsFirst = down;
        var element = obj.Add<FreeSizeGrid>();
        element.myGrid = grid;
        for (var i = 0; i < cells; i++) Box("", obj, 0, 0, 10, 10).Active = i > 0;
        element.Resize();
        Assert.Equal(new(width, height), obj.Area!.Size);
    }

    [Fact]
    public void Whatever_changes_deep_within_the_outermost_element_has_the_size_of_the_whole()
    {
        var wrap = Element<FreeSizeWrap>("wrap", canvas);
        (wrap.myPaddingLeft, wrap.myPaddingRight) = (1, 2);
        (wrap.myPaddingTop, wrap.myPaddingButtom) = (3, 4);
        var row = Element<FreeSizeRow>("row", wrap.Obj);
        wrap.myChild = row.Obj;
        Box("picture", row.Obj, 0, 0, 50, 50);
        var column = Element<FreeSizeCol>("column", row.Obj);
        var told = new List<string>();
        foreach (var element in new FreeSizeBase[] { wrap, row, column }) element.OnResize += e => told.Add(e.Obj.Name);
        var part = Box("part", column.Obj, 0, 0, 100, 200);
        column.ResizeTree();
        Assert.Equal(["column", "row", "wrap"], told);
        Assert.Equal(new(153, 207), wrap.Obj.Area!.Size);
        Assert.Equal(new(-0.5f, 0.5f), row.Obj.Area!.AnchoredPosition);

        column.myAutoResize = true;
        Loop.Run(0.1);
        told.Clear();
        part.Area!.Height = 100;
        part.Area.Width = 70;
        Box("other", column.Obj, 0, 0, 10, 20);
        Loop.Step(0.02);
        Assert.Equal(new(123, 127), wrap.Obj.Area.Size);
        Loop.Run(0.1);
        told.Clear();
        Loop.Run(0.1);
        Assert.Empty(told);
    }

    [Fact]
    public void A_text_grows_with_its_words_and_then_wraps()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Resources.Reset();
        var text = new SceneObject("text", canvas).Add<Text>();
        var element = text.Obj.Add<FreeSizeText>();
        element.myText = text;
        element.myFilter = text.Obj.Add<FitContent>();
        element.myMaxWidth = 200;
        var one = Show("Short words");
        var many = Show(string.Join(' ', Enumerable.Repeat("Long words", 10)));
        Assert.InRange(one.X, 60, 199);
        Assert.Equal(200, many.X);
        Assert.True(many.Y > one.Y * 4);
        Assert.Equal(one, Show("Short words"));

        Vector2 Show(string words)
        {
            text.Content = words;
            element.ResizeTree();
            var now = text.Obj.Area!.Size;
            // The next frames leave it so.
            Loop.Run(0.1);
            Assert.Equal(now, text.Obj.Area.Size);
            return now;
        }
    }
}
