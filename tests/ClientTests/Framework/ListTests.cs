using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class ListTests : InterfaceTest
{
    const float Spacing = 5;

    /// <summary>The heights of the rows, and which of them an object shows.</summary>
    readonly List<float> data = [];
    readonly Dictionary<SceneObject, float> shown = [];

    FreeSizeScrollRect List(bool alignBottom = true)
    {
        var view = Box("view", canvas, 0, 0, 300, 400);
        view.Active = false;
        var list = view.Add<FreeSizeScrollRect>();
        list.Content = Box("content", view, 0, 0, 300, 10);
        list.myItemPrefab = Box("row", canvas, 2000, 0, 200, 10);
        list.mySpacing = Spacing;
        list.myAlignBottom = alignBottom;
        list.OnFillData = (row, index) => row.Area!.Height = shown[row] = data[index];
        view.Active = true;
        return list;
    }

    static IEnumerable<SceneObject> Rows(FreeSizeScrollRect list) =>
        list.Content.Children.Where(row => row.Active).OrderByDescending(row => row.Position.Y);

    /// <summary>The rows follow each other as their data do, at their distance, and fill the view as far as there are any.</summary>
    void Check(FreeSizeScrollRect list)
    {
        var rows = Rows(list).ToList();
        var heights = rows.Select(row => shown[row]).ToList();
        Assert.Equal(data.Count, list.Count);
        if (data.Count == 0) return;
        // No two rows have the same height, so it tells which one is shown.
        var first = data.IndexOf(heights[0]);
        Assert.Equal(data.GetRange(first, rows.Count), heights);
        for (var i = 1; i < rows.Count; i++)
            Assert.Equal(Spacing, rows[i - 1].Position.Y - heights[i - 1] / 2 - rows[i].Position.Y - heights[i] / 2, 0.1f);
        var (top, bottom) = (rows[0].Position.Y + heights[0] / 2, rows[^1].Position.Y - heights[^1] / 2);
        var all = data.Sum() + (data.Count + 1) * Spacing;
        if (all <= 400) Assert.Equal(200 - Spacing, top, 0.6f);
        else Assert.True(top >= 194 && bottom <= -194, $"rows from {top} to {bottom}");
        Assert.Equal(first + rows.Count == data.Count, list.IsLastVisible);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void However_a_list_is_changed_and_moved_it_shows_its_rows_without_gaps(bool alignBottom)
    {
        var random = new Random(5);
        var list = List(alignBottom);
        var next = 20f;
        float New() => next += 0.25f + random.Next(2) * 0.25f;
        data.AddRange(Enumerable.Range(0, 40).Select(_ => New()));
        list.Init(data.Count);
        Check(list);
        for (var step = 0; step < 3000; step++)
        {
            var at = random.Next(data.Count + 1);
            switch (random.Next(12))
            {
                case 0 or 1: data.Insert(at, New()); list.InsertConent(at); break;
                case 2 or 3 when at < data.Count: data.RemoveAt(at); list.RemoveContent(at); break;
                case 4: data.AddRange([New(), New()]); list.AddContentEnd(2); break;
                case 5 when data.Count > 3: data.RemoveRange(0, 3); list.RemoveContentBegin(3); break;
                case 6 when random.Next(20) == 0: data.Clear(); list.Init(0); break;
                case 7: Input.Push(new(InputKind.Wheel, 0, new(0, random.Next(-9, 10)))); break;
                case 8 when !list.Dragging: Do(InputKind.PointerDown); Do(InputKind.PointerMove, 0, random.Next(-100, 100)); break;
                case 9 when list.Dragging: Do(InputKind.PointerMove, 0, random.Next(-300, 300)); break;
                case 10 when list.Dragging: Do(InputKind.PointerUp); break;
            }
            Loop.Step(0.02);
            if (step % 20 != 0) continue;
            Do(InputKind.PointerUp);
            Loop.Run(2);
            Check(list);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_thousand_rows_take_a_handful_of_objects_and_moving_them_makes_no_garbage()
    {
        data.AddRange(Enumerable.Range(0, 1000).Select(i => 30 + i * 7 % 90 + i / 1000f));
        var list = List();
        list.Init(1000);
        var last = Rows(list).Last();
        Assert.Equal(data[^1], shown[last]);
        Assert.Equal(-200 + Spacing, last.Position.Y - data[^1] / 2, 0.01f);
        void Turn(int way)
        {
            for (var i = 0; i < 300; i++)
            {
                list.Velocity = new(0, way * 1000);
                Loop.Step(0.02);
            }
        }
        Turn(-3);
        Turn(2);
        var rows = list.Content.Children.Count;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        Turn(-1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytes);
        Assert.InRange(rows, 5, 15);
        Assert.Equal(rows, list.Content.Children.Count);
        Check(list);
    }

    [Fact]
    public void The_row_under_the_finger_stays_there_while_others_come_and_go()
    {
        data.AddRange(Enumerable.Range(0, 200).Select(i => 30 + i * 7 % 90 + i / 1000f));
        var list = List();
        list.Init(200);
        Do(InputKind.PointerDown, 0, -100);
        Loop.Step(0.02);
        var held = Rows(list).Last();
        var objects = list.Content.Children.Count;
        var place = held.Position.Y;
        for (var y = 0; y <= 3000; y += 60)
        {
            // As if the finger went on below the screen.
            Do(InputKind.PointerMove, 0, -100 - y);
            Loop.Step(0.02);
        }
        Assert.Equal(place - 3000, held.Position.Y, 0.1f);
        Assert.True(held.Active && Rows(list).Count() > objects + 10);
        Do(InputKind.PointerUp, 0, -3100);
        Loop.Step(0.02);
        Assert.InRange(Rows(list).Count(), 5, objects + 2);
        Loop.Run(3);
        Check(list);
    }
}
