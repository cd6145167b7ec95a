/*
 * Feeds synthetic pointer input to a DragSkillButton and the CancelSkillRegion assigned to it. The
 * constructor subscribes to their events and writes each one as a string into one shared list. The
 * tests compare that list with an exact sequence, so an extra, missing or reordered event fails
 * them.
 */
using Client;
using Engine;

namespace MatchTests;

/// <summary>Buttons that are held and dragged.</summary>
public class ButtonTests : InterfaceTest
{
    readonly List<string> events = [];
    readonly DragSkillButton button;
    readonly CancelSkillRegion region;

    public ButtonTests()
    {
        var box = AddBox("button", canvas, 0, 0, 100, 100);
        region = AddBox("region", canvas, 0, 200, 50, 50).Add<CancelSkillRegion>();
        (region.myContent, region.myRegionRadius) = (AddBox("content", region.Obj, 0, 0, 50, 50), 40);
        region.myContent.Active = false;
        button = box.Add<DragSkillButton>();
        button.myCancelSkillRegion = region;
        button.OnDown += _ => events.Add("down");
        // Reads both flags while the release is being reported: "up True True" shows them still
        // set then, although IsDrag is false once the test ends.
        button.OnUp += _ => events.Add($"up {button.IsDrag} {region.Canceled}");
        button.OnButtonDrag += (_, _) => events.Add("drag");
        button.OnButtonDragEnd += () => events.Add("end");
        region.OnSkillCancelStateChanged += inside => events.Add($"inside {inside}");
    }

    [Fact]
    public void A_drag_begins_beyond_its_threshold_and_can_be_cancelled()
    {
        SendPointer(InputKind.PointerDown);
        region.ShowDelay();
        SendPointer(InputKind.PointerMove, 60);
        Assert.Equal(["down"], events);
        Loop.Run(0.3);
        SendPointer(InputKind.PointerMove, 0, 61);
        // The region is at 200 with a radius of 40, so 190 is 10 away and inside, while 61 was 139
        // away.
        SendPointer(InputKind.PointerMove, 0, 190);
        SendPointer(InputKind.PointerUp, 0, 190);
        Assert.Equal(["down", "drag", "inside True", "drag", "up True True", "inside False", "end"], events);
        Assert.False(region.myContent.Active || button.IsDrag);
    }

    [Fact]
    public void A_tap_shows_no_cancel_region_and_hiding_a_held_button_releases_it()
    {
        SendPointer(InputKind.PointerDown);
        region.ShowDelay();
        SendPointer(InputKind.PointerUp);
        Loop.Run(0.5);
        Assert.False(region.myContent.Active);
        events.Clear();
        SendPointer(InputKind.PointerDown);
        // Hiding the button raises the release by itself, so the later PointerUp must leave the
        // count at 3.
        button.Obj.Active = false;
        Assert.Equal(["down", "up False False", "end"], events);
        SendPointer(InputKind.PointerUp);
        Assert.Equal(3, events.Count);
    }
}
