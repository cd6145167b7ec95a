/*
 * Checks a scrolling list that creates row objects only for part of its data and reuses them. The
 * tests keep the row heights in data and tell the list about changes, and the list calls
 * OnFillData to give a row object its height. That callback also records the height in shown, so
 * AssertRows can tell which data a row object stands for. The tests scroll by wheel, by pointer or
 * by setting the velocity, and let the list settle before they check all rows.
 */
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class ListTests : InterfaceTest
{
    const float Spacing = 5;

    /// <summary>The heights of all rows, and the height that each row object shows.</summary>
    readonly List<float> data = [];
    readonly Dictionary<SceneObject, float> shown = [];

    FreeSizeScrollRect CreateList(bool alignBottom = true)
    {
        var view = AddBox("view", canvas, 0, 0, 300, 400);
        // The view is activated only when the content, the prefab and the callback are in place.
        view.Active = false;
        var list = view.Add<FreeSizeScrollRect>();
        list.Content = AddBox("content", view, 0, 0, 300, 10);
        // The prefab stands at x = 2000, far outside the view and outside the content, so it is
        // not counted as a row.
        list.myItemPrefab = AddBox("row", canvas, 2000, 0, 200, 10);
        list.mySpacing = Spacing;
        list.myAlignBottom = alignBottom;
        list.OnFillData = (row, index) => row.Area!.Height = shown[row] = data[index];
        view.Active = true;
        return list;
    }

    static IEnumerable<SceneObject> Rows(FreeSizeScrollRect list) =>
        list.Content.Children.Where(row => row.Active).OrderByDescending(row => row.Position.Y);

    /// <summary>Checks that the visible rows show consecutive data, are spaced evenly and fill the view if there are enough.</summary>
    void AssertRows(FreeSizeScrollRect list)
    {
        var rows = Rows(list).ToList();
        var heights = rows.Select(row => shown[row]).ToList();
        Assert.Equal(data.Count, list.Count);
        if (data.Count == 0) return;
        // No two rows have the same height, so the height identifies the row.
        var first = data.IndexOf(heights[0]);
        Assert.Equal(data.GetRange(first, rows.Count), heights);
        for (var i = 1; i < rows.Count; i++)
            Assert.Equal(Spacing, rows[i - 1].Position.Y - heights[i - 1] / 2 - rows[i].Position.Y - heights[i] / 2, 0.1f);
        var (top, bottom) = (rows[0].Position.Y + heights[0] / 2, rows[^1].Position.Y - heights[^1] / 2);
        // The total includes a gap above the first row and one below the last, hence one gap more
        // than there are rows. If it fits into the view of 400, the rows start at the top, 200 - 5
        // = 195, whatever the alignment. Otherwise they must reach both edges, with a tolerance of
        // 1.
        var all = data.Sum() + (data.Count + 1) * Spacing;
        if (all <= 400) Assert.Equal(200 - Spacing, top, 0.6f);
        else Assert.True(top >= 194 && bottom <= -194, $"rows from {top} to {bottom}");
        Assert.Equal(first + rows.Count == data.Count, list.IsLastVisible);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_list_shows_its_rows_without_gaps_after_any_changes_and_scrolling(bool alignBottom)
    {
        // The fixed seed makes a failure repeatable.
        var random = new Random(5);
        var list = CreateList(alignBottom);
        var next = 20f;
        // The height grows by 0.25 or 0.5 with every call, so no height occurs twice, as
        // AssertRows requires.
        float NextHeight() => next += 0.25f + random.Next(2) * 0.25f;
        data.AddRange(Enumerable.Range(0, 40).Select(_ => NextHeight()));
        list.Init(data.Count);
        AssertRows(list);
        for (var step = 0; step < 3000; step++)
        {
            // The index may equal the count, which is valid for inserting at the end but not for
            // removing. In that case the removal below is skipped.
            var index = random.Next(data.Count + 1);
            switch (random.Next(12))
            {
                // In all these cases the data changes before the list is told, since the list
                // reads it through OnFillData.
                case 0 or 1: data.Insert(index, NextHeight()); list.InsertConent(index); break;
                case 2 or 3 when index < data.Count: data.RemoveAt(index); list.RemoveContent(index); break;
                case 4: data.AddRange([NextHeight(), NextHeight()]); list.AddContentEnd(2); break;
                case 5 when data.Count > 3: data.RemoveRange(0, 3); list.RemoveContentBegin(3); break;
                case 6 when random.Next(20) == 0: data.Clear(); list.Init(0); break;
                case 7: Input.Push(new(InputKind.Wheel, 0, new(0, random.Next(-9, 10)))); break;
                case 8 when !list.Dragging:
                    SendInput(InputKind.PointerDown);
                    SendInput(InputKind.PointerMove, 0, random.Next(-100, 100));
                    break;
                case 9 when list.Dragging: SendInput(InputKind.PointerMove, 0, random.Next(-300, 300)); break;
                case 10 when list.Dragging: SendInput(InputKind.PointerUp); break;
            }
            Loop.Step(0.02);
            if (step % 20 != 0) continue;
            // Before a check the pointer is released and two seconds pass, so that no drag,
            // momentum or spring-back is still moving the rows.
            SendInput(InputKind.PointerUp);
            Loop.Run(2);
            AssertRows(list);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_thousand_rows_need_few_objects_and_scrolling_them_allocates_nothing()
    {
        // The whole part repeats, but the added i / 1000 makes each height unique.
        data.AddRange(Enumerable.Range(0, 1000).Select(i => 30 + i * 7 % 90 + i / 1000f));
        var list = CreateList();
        list.Init(1000);
        var last = Rows(list).Last();
        Assert.Equal(data[^1], shown[last]);
        // Right after Init the list stands at its end, with one gap between the last row and the
        // lower edge at -200.
        Assert.Equal(-200 + Spacing, last.Position.Y - data[^1] / 2, 0.01f);
        void Scroll(int direction)
        {
            for (var i = 0; i < 300; i++)
            {
                // The velocity is set again in each frame so that it cannot fade. 300 frames of
                // 0.02 seconds at 1000 units per second make about 6000 units per call.
                list.Velocity = new(0, direction * 1000);
                Loop.Step(0.02);
            }
        }
        // These two passes create the row objects and warm up the code. The measured pass then
        // covers a stretch that has been scrolled before, and must allocate nothing.
        Scroll(-3);
        Scroll(2);
        var rows = list.Content.Children.Count;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        Scroll(-1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytes);
        Assert.InRange(rows, 5, 15);
        Assert.Equal(rows, list.Content.Children.Count);
        AssertRows(list);
    }

    [Fact]
    public void The_dragged_row_stays_under_the_finger_while_others_appear_and_disappear()
    {
        data.AddRange(Enumerable.Range(0, 200).Select(i => 30 + i * 7 % 90 + i / 1000f));
        var list = CreateList();
        list.Init(200);
        SendInput(InputKind.PointerDown, 0, -100);
        Loop.Step(0.02);
        var dragged = Rows(list).Last();
        var objects = list.Content.Children.Count;
        var startY = dragged.Position.Y;
        for (var y = 0; y <= 3000; y += 60)
        {
            // The finger may continue below the screen.
            SendInput(InputKind.PointerMove, 0, -100 - y);
            Loop.Step(0.02);
        }
        Assert.Equal(startY - 3000, dragged.Position.Y, 0.1f);
        // The row is now 3000 units below its start but must stay alive during the drag, together
        // with the rows that filled the space above it.
        Assert.True(dragged.Active && Rows(list).Count() > objects + 10);
        SendInput(InputKind.PointerUp, 0, -3100);
        Loop.Step(0.02);
        // After the release the rows far outside the view are given up again.
        Assert.InRange(Rows(list).Count(), 5, objects + 2);
        Loop.Run(3);
        AssertRows(list);
    }
}
