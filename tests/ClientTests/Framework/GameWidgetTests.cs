/*
 * Checks small interface helpers: two kinds of toggle groups, greyed-out and focused elements, a
 * context menu that borrows an element, and the size, text and colour functions of UIUtils. The
 * widget tests build their objects on the inherited canvas, drive them with clicks and frames, and
 * compare the resulting state or the entries that event handlers add to the shared log. The
 * UIUtils tests call a function and compare its result directly, without running a frame.
 */
using System.Numerics;
using Base;
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class GameWidgetTests : InterfaceTest
{
    readonly List<string> log = [];

    [Fact]
    public void A_tab_bar_reports_each_selection_once()
    {
        var bar = AddBox("bar", canvas, 0, 0, 400, 50);
        // The bar stays inactive until its group, tabs and default are set, so that its components
        // find them when it is activated.
        bar.Active = false;
        bar.Add<ToggleGroup>();
        var dispatcher = bar.Add<ToggleGroupDispatcher>();
        dispatcher.myGroup = bar.Get<ToggleGroup>()!;
        dispatcher.myToggleChangedEvent += tab => log.Add(tab?.Name ?? "none");
        SceneObject[] tabs = [Tab(0), Tab(1), Tab(2)];
        dispatcher.myDefaultObj = tabs[1];
        bar.Active = true;
        Loop.Step(0.02);
        Assert.Same(tabs[1], dispatcher.CurrentSelect);

        // Tab 2 is centred at 2 * 100 - 100 = 100. The second click changes nothing and must not
        // be reported, and the default selection of tab 1 must not have been logged either.
        Click(100);
        Click(100);
        Assert.Equal(["2"], log);
        Assert.Equal([false, false, true], tabs.Select(tab => tab.Children[0].Active));
        Assert.Equal([Colour.White, Colour.White, Colour.Black], tabs.Select(tab => tab.Get<Image>()!.Colour));
        // A page clears its selection when it closes, so that even the default tab is reported when the page opens again.
        dispatcher.CurrentSelect = null;
        dispatcher.CurrentSelect = tabs[1];
        Assert.Equal(["2", "none", "1"], log);
        Assert.Empty(Errors);

        SceneObject Tab(int index)
        {
            var tab = AddBox($"{index}", bar, index * 100 - 100, 0, 80, 40);
            tab.Active = false;
            var toggle = tab.Add<Toggle>();
            var marks = tab.Add<ToggleObject>();
            marks.myToggle = toggle;
            // The mark is the first child of its tab, which is why the test reads Children[0].
            marks.myActiveObj = [AddBox($"mark{index}", tab, 0, 0, 1, 1)];
            var colours = tab.Add<ToggleColor>();
            colours.myToggle = toggle;
            colours.myGraphics = [tab.Get<Image>()!];
            colours.myActiveColor = Colour.Black;
            tab.Active = true;
            return tab;
        }
    }

    [Fact]
    public void Exactly_one_button_of_a_group_is_selected()
    {
        var group = AddBox("group", canvas, 0, 0, 400, 50).Add<MyToggleGroup>();
        var toggles = Enumerable.Range(0, 2).Select(i =>
        {
            var obj = AddBox($"{i}", group.Obj, i * 100, 0, 80, 40);
            obj.Active = false;
            obj.Add<Button>();
            var toggle = obj.Add<MyToggle>();
            toggle.myBtn = obj.Get<Button>()!;
            toggle.mySelectedObjs = [AddBox("mark", obj, 0, 0, 1, 1)];
            obj.Active = true;
            return toggle;
        }).ToArray();
        // The default is set after the toggles are active but before the first frame. Unlike the
        // default of the tab bar, it is reported, as the leading "0" in the log shows.
        group.myDefToggle = toggles[0];
        group.OnToggleSelected += toggle => log.Add(toggle?.Obj.Name ?? "none");
        Loop.Step(0.02);
        Click(100);
        Click(100);
        Assert.True(toggles[1].Selected && toggles[1].mySelectedObjs[0].Active && !toggles[0].mySelectedObjs[0].Active);
        group.CurrentToggle = null;
        Assert.Equal(["0", "1", "none"], log);
    }

    [Fact]
    public void An_element_gets_its_own_material_back_after_being_greyed_out_or_focused()
    {
        // The template has to be written before Templates.Find can return it.
        Write("UI/FocusMask", """<Object left="0" right="0" top="0" bottom="0"> <FocusMask/> </Object>""");
        var shared = new SceneObject("shared").Add<GlobalUIManager>();
        shared.myFocusPrefab = Templates.Find("UI/FocusMask")!;
        var original = new Material("UI/Add");
        var image = AddBox("image", canvas, 0, 0, 100, 100).Get<Image>()!;
        image.Material = original;
        var grey = image.Obj.Add<GrayUI>();
        grey.SetGray(true);
        // A second call must not remember the grey material as the element's own, or the last step
        // would restore the wrong one.
        grey.SetGray(true);
        Assert.Same(shared.myGrayMat, image.Material);
        shared.FocusUI(image.Obj);
        Loop.Step(0.02);
        Assert.Same(shared.myFocusImageMat, image.Material);
        var clicks = 0;
        UGUIEventListener.Get(image.Obj).onClick += _ => clicks++;
        // The click at 40 lies within the image, which reaches to 50, and must still arrive while
        // the element is focused.
        Click(40);
        Assert.Equal(1, clicks);
        // The changes are undone in reverse order: losing the focus brings back the grey material,
        // and only ending the grey state brings back the original.
        shared.UnfocusUI(image.Obj);
        Assert.Same(shared.myGrayMat, image.Material);
        grey.SetGray(false);
        Assert.Same(original, image.Material);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_element_moved_into_a_menu_returns_to_its_place()
    {
        var list = AddBox("list", canvas, 0, 0, 400, 100);
        var items = Enumerable.Range(0, 3).Select(i => AddBox($"{i}", list, i * 100 - 100, 0, 80, 40)).ToArray();
        var menu = AddBox("menu", canvas, 0, 200, 100, 100).Add<MyContextMenu>();
        menu.mySlot = AddBox("slot", menu.Obj, 10, 10, 1, 1);
        menu.Show(items[0]);
        // The list moves while the item is away, so its place moves too. The item then shows at
        // its old place plus the slot offset: -100 + 10 across and 0 + 30 + 10 up.
        list.LocalPosition += new Vector3(0, 30, 0);
        Loop.Step(0.02);
        Assert.Equal(new Vector3(-90, 40, 0), items[0].Position);
        menu.Hide();
        Assert.Equal((0, new Vector3(-100, 30, 0)), (items[0].SiblingIndex, items[0].Position));
        // A count of 3 means that the item is back and that nothing else was left in the list.
        Assert.Equal(3, list.Children.Count);
    }

    [Theory]
    [InlineData(UIAlignment.Center, 0, 0)]
    [InlineData(UIAlignment.TopLeft, 20, -10)]
    [InlineData(UIAlignment.BottomRight, -20, 10)]
    [InlineData(UIAlignment.RightCenter, -20, 0)]
    public void A_resized_element_keeps_the_given_edge_in_place(UIAlignment alignment, float x, float y)
    {
        // The box grows by 40 x 20, so keeping an edge in place moves the centre by half of that,
        // 20 or 10. For TopLeft it goes right and down.
        var area = AddBox("box", canvas, 5, 5, 100, 50).Area!;
        UIUtils.SetSize(area, 140, 70, alignment);
        Assert.Equal((new Vector2(5 + x, 5 + y), new Vector2(140, 70)), (area.AnchoredPosition, area.Size));
    }

    [Fact]
    public void A_frame_fits_its_content_with_margins()
    {
        var outer = AddBox("outer", canvas, 0, 0, 10, 10);
        var inner = AddBox("inner", outer, 0, 0, 100, 50);
        // The width is 100 + 10 + 30 = 140. The height would be 50 + 5 + 15 = 70, but the minimum
        // of 90 wins. The inner box moves by half the difference of the margins: (10 - 30) / 2 =
        // -10 and (5 - 15) / 2 = -5.
        UIUtils.SetOutterSizeByInner(outer.Area!, inner.Area!, UIAlignment.Center, 10, 30, 5, 15, 0, 90);
        Assert.Equal((new Vector2(140, 90), new Vector2(-10, -5)), (outer.Area!.Size, inner.Area!.AnchoredPosition));
    }

    /// <summary>
    /// Whatever stands between a "&lt;" and the next "&gt;" goes, even if it is no real tag.
    /// Brackets without a partner stay, and of two "&lt;" in a row the later one starts the tag.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000>red</color>", "red")]
    [InlineData("a < b > c", "a  c")]
    [InlineData("a > b < c", "a > b < c")]
    [InlineData("<<b>x", "<x")]
    public void Tags_can_be_stripped_from_a_text(string text, string plain) => Assert.Equal(plain, UIUtils.StripSymbols(text));

    [Fact]
    public void Colours_convert_to_tags_and_integers()
    {
        // The tag has no place for the opacity, so the 0.2 is dropped.
        Assert.Equal("<color=#FF0000>hot</color>", UIUtils.ColorText(new Colour(1, 0, 0, 0.2f), "hot"));
        // Red is in the highest byte and opacity in the lowest, each rounded: 0.5 * 255 = 127.5
        // becomes 0x80. The value exceeds the positive range of int, hence the unchecked cast to a
        // negative number.
        Assert.Equal(unchecked((int)0x80FF0040), UIUtils.ColorToInt(new(0.5f, 1, 0, 0.25f)));
    }
}
