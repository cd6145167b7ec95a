/*
 * Checks scrolling panels that snap to an element or to an end, and the parts around them: signs
 * for further content, expanding sections and frames that fit their text. Helper methods build a
 * snapping list or a drawer while its view is inactive and activate it when the fields are set.
 * Drag plays a whole gesture, and Loop then gives the panel time to come to rest. Events go to the
 * shared log, while the position of the content shows where the panel stopped.
 */
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class ScrollTests : InterfaceTest
{
    readonly List<string> log = [];

    /// <summary>Creates a list of five elements, each 100 high, in a view with a height of 200.</summary>
    SnapCenterScrollRect CreateSnappingList()
    {
        var view = AddBox("view", canvas, 0, 0, 300, 200);
        view.Active = false;
        var list = view.Add<SnapCenterScrollRect>();
        list.myContent = AddBox("content", view, 0, 0, 300, 500);
        list.myViewport = view;
        for (var i = 0; i < 5; i++)
        {
            // Element i is centred at 200 - i * 100, so the content has to stand at i * 100 - 200
            // to bring it to the middle.
            var element = AddBox($"{i}", list.myContent, 0, 200 - i * 100, 300, 100);
            element.Add<DragSnapCenterElementUI>();
            UGUIEventListener.Get(element);
            var sized = element.Add<BiggestCenter>();
            sized.myScaleObj = AddBox("picture", element, 0, 0, 80, 80);
            sized.myScaleFactor = 0.99f;
        }
        list.OnCenter = element => log.Add(element.Name);
        view.Active = true;
        Loop.Step(0.02);
        return list;
    }

    static void Drag(float from, float to, int frames = 5, float pause = 0)
    {
        SendPointer(InputKind.PointerDown, 0, from);
        // The moves are evenly spaced and the last one ends exactly at the target. Fewer moves
        // over the same distance make a faster flick, and a pause before the release takes the
        // momentum away.
        for (var i = 1; i <= frames; i++) SendPointer(InputKind.PointerMove, 0, from + (to - from) * i / frames);
        Loop.Run(pause);
        SendPointer(InputKind.PointerUp, 0, to);
    }

    [Fact]
    public void A_snapping_list_always_stops_with_an_element_in_the_middle_and_reports_it_once()
    {
        var list = CreateSnappingList();
        float Offset() => list.myContent.LocalPosition.Y;
        list.CenterOn(0, true);
        Assert.Equal(-200, Offset());
        Loop.Run(1);
        // Centring at once, without a movement, is not reported.
        Assert.Empty(log);

        // The drag moves the content by 70 to -130. Without momentum it snaps to the nearest stop,
        // -100, which is element 1.
        Drag(-50, 20, pause: 1);
        Loop.Run(1);
        Assert.Equal(-100, Offset(), 1f);
        // A list that is flicked up keeps moving for a while. Flicked down, it stops at the next element.
        Drag(-90, 0, frames: 3);
        Loop.Run(2);
        Assert.Equal(200, Offset(), 1f);
        Drag(60, 0, frames: 3);
        Loop.Run(2);
        Assert.Equal(100, Offset(), 1f);
        // A press and release without a move centres the element that was hit. With the content at
        // 100, element 2 is at 100 and covers the point 90.
        SendPointer(InputKind.PointerDown, 0, 90);
        SendPointer(InputKind.PointerUp, 0, 90);
        Loop.Run(2);
        Assert.Equal(0, Offset(), 1f);
        var sizes = list.myContent.Children.Select(element => element.Children[0].LocalScale.X);
        // The scale is the factor raised to the distance from the middle: 0.99 to the power of 100
        // is about 0.37, and to the power of 200 about 0.13.
        Assert.Equal([0.13f, 0.37f, 1, 0.37f, 0.13f], sizes.Select(size => MathF.Round(size, 2)));
        Assert.Equal(["1", "4", "3", "2"], log);

        // Dragged beyond its end, the list follows the pointer less and less, and springs back when it is released.
        list.CenterOn(0, true);
        SendPointer(InputKind.PointerDown, 0, 50);
        SendPointer(InputKind.PointerMove, 0, -500);
        // The pointer moves by 550, but the list goes only 100 to 199 beyond its end at -200.
        Assert.InRange(Offset(), -399, -300);
        // A frame that takes no time must not upset the list, for example through a speed
        // calculated as distance divided by time.
        Loop.Step(0);
        SendPointer(InputKind.PointerUp, 0, -500);
        Loop.Run(2);
        Assert.Equal(-200, Offset(), 1f);
        Assert.Empty(Errors);
    }

    DragPanelUI CreateDrawer()
    {
        var view = AddBox("drawer", canvas, 0, 0, 300, 200);
        view.Active = false;
        var drawer = view.Add<DragPanelUI>();
        // Content of 600 in a view of 200 can move by 200 either way, so the ends are at -200 and
        // 200.
        drawer.Content = AddBox("content", view, 0, 0, 300, 600);
        drawer.myDragThreshold = 50;
        drawer.MoveEndEvent += () => log.Add("end");
        drawer.DragEvent += _ => log.Add("drag");
        view.Active = true;
        return drawer;
    }

    [Fact]
    public void A_drawer_moves_to_its_end_when_it_is_flicked_or_moved_by_code()
    {
        var drawer = CreateDrawer();
        drawer.MovePanel(default);
        Assert.Equal(["end"], log);
        log.Clear();
        drawer.MovePanel(new(0, 1));
        Loop.Step(0.02);
        // The second call replaces the movement that has just begun, so the end is reported once,
        // for the final target.
        drawer.MovePanel(new(0, -1));
        Loop.Run(2);
        Assert.Equal(["end"], log);
        Assert.Equal(-200, drawer.Content.LocalPosition.Y, 1f);
        log.Clear();
        // A slow drag of 30 stays below the threshold of 50 and the drawer does not move on to an
        // end. The quick drag of 100 below does.
        Drag(0, 30, pause: 0.5f);
        Loop.Run(1);
        Assert.Equal(["drag"], log);
        Drag(-50, 50);
        Loop.Run(2);
        Assert.Equal(["drag", "drag", "end"], log);
        Assert.Equal(200, drawer.Content.LocalPosition.Y, 1f);
    }

    [Fact]
    public void Dragging_a_row_scrolls_the_list_without_clicking_the_row()
    {
        var drawer = CreateDrawer();
        var row = AddBox("row", drawer.Content, 0, 0, 300, 100);
        row.Add<DragElementUI>();
        UGUIEventListener.Get(row).onClick += _ => log.Add("click");
        // A press and release in one place is a click and not a drag.
        Drag(0, 0);
        // A release 40 away from the press would still be a click for a listener alone, so it is
        // the drag that has to prevent it here.
        Drag(0, 40, pause: 0.5f);
        Assert.Equal(["click", "drag"], log);
        Assert.Equal(40, drawer.Content.LocalPosition.Y, 1f);
    }

    [Theory]
    [InlineData(600, 1, false, true)]
    [InlineData(600, 0.995f, false, true)]
    [InlineData(600, 0.5f, true, true)]
    [InlineData(600, 0, true, false)]
    [InlineData(150, 1, false, false)]
    public void Signs_show_at_which_ends_there_is_more_content(float height, float position, bool start, bool end)
    {
        var drawer = CreateDrawer();
        drawer.Content.Area!.Height = height;
        // Position 1 is the start and 0 the end. At 0.995 only 0.005 * (600 - 200) = 2 units are
        // hidden at the start, too little for a sign.
        drawer.Position = new(1, position);
        var (first, last) = (CreateSign(SSSide.Start), CreateSign(SSSide.End));
        Loop.Step(0.02);
        Assert.Equal((start, end), (first.Active, last.Active));

        SceneObject CreateSign(SSSide side)
        {
            var holder = new SceneObject($"{side}", canvas) { Active = false };
            var sign = holder.Add<ScrollSideSign>();
            sign.myRect = drawer;
            sign.mySide = side;
            sign.myContent = AddBox("sign", canvas, 0, 0, 10, 10);
            holder.Active = true;
            return sign.myContent;
        }
    }

    [Theory, InlineData(false, false, 0, 1), InlineData(true, false, 1, 0), InlineData(true, true, 1, 0), InlineData(false, true, 0, 1)]
    public void A_section_expands_and_collapses(bool expanded, bool play, float shown, float clicked)
    {
        var section = new SceneObject("part", canvas) { Active = false };
        section.Add<Group>();
        var tween = section.Add<UGUITweenAlpha>();
        (tween.from, tween.to) = (0, 1);
        tween.duration = 0.2f;
        var expand = section.Add<ExpandUI>();
        expand.myExpandTween = tween;
        expand.myClickArea = AddBox("click", canvas, 0, 0, 50, 50);
        expand.myDefaultExpand = expanded;
        expand.myPlayWhenStart = play;
        expand.myPlayDelay = 0.2f;
        section.Active = true;
        float Opacity() => section.Get<Group>()!.Opacity;
        Loop.Step(0.02);
        // With play set, the section begins in the opposite state and changes after the delay.
        // Delay and tween take 0.4 seconds together, so they are over after the next second.
        Assert.Equal(play ? 1 - shown : shown, Opacity());
        Loop.Run(1);
        Assert.Equal(shown, Opacity());
        SendPointer(InputKind.PointerDown);
        SendPointer(InputKind.PointerUp);
        Loop.Run(1);
        Assert.Equal(clicked, Opacity());
    }

    [Fact]
    public void An_element_fits_its_content_from_its_second_frame_on()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Resources.Reset();
        var text = new SceneObject("text", canvas).Add<Text>();
        text.Content = "Some words";
        text.Obj.Add<FitContent>();
        var frame = AddBox("frame", canvas, 0, 0, 10, 10);
        frame.Active = false;
        var fit = frame.Add<FitSize>();
        fit.myContentSize = text.Obj.Add<ContentSizeImmediate>();
        fit.myExtend = new(20, 10);
        fit.myMinSize = new(10, 90);
        frame.Active = true;
        Loop.Run(0.1);
        // The width is that of the text plus 20. One line of text plus 10 is lower than 90, so the
        // minimum decides the height.
        Assert.Equal(new(text.PreferredSize.X + 20, 90), frame.Area!.Size);
    }
}
