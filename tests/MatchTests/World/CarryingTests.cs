/*
 * Plays scenes in which one toy lifts, throws or holds another, or in which items go in and out of
 * a bag, and checks positions, animation states and the bag's widgets. Each test first sets up a
 * match with Enter or EnterSample, because Me, Toy and the managers are read from that match. It
 * then hands actions to the toys as the server's messages would, lets time pass with Run and looks
 * at the result. An action is ended through its cookie, so the tests keep the entity they started
 * until they need to end it.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Toys that carry others, and items in a bag.</summary>
public class CarryingTests : MatchTest
{
    [Fact]
    public void A_lifted_toy_moves_with_its_carrier_until_it_is_put_down()
    {
        Enter(Vector3.Zero, new(0.6f, 0, 0));
        var other = Toy(1);
        // The two actions refer to each other: each holds the id of the other toy and the cookie
        // of the other action. Both must therefore be stamped before either is performed.
        var lift = new CatchCharacterActionEntity { CatchedCharacterId = other.myEntity!.Id, Time = 2 };
        var lifted = new CatchedActionEntity { CatchCharacterId = Me.myEntity!.Id };
        lifted.CatchCookie = Stamp(lift).Cookie;
        lift.CatchedActionCookie = Stamp(lifted).Cookie;
        other.myActionAgent.DoAction(lifted);
        Me.myActionAgent.DoAction(lift);
        // The carrier has to run, since the test expects the running variant of the carrying
        // animation, "run_box", and a position that keeps up with a moving slot.
        Me.myActionAgent.DoAction(Walk(Me, -Vector3.UnitX));
        // The toy's position changes at once, but its body is seen to rise.
        Run(2 * Frame);
        Assert.True(other.Obj.Position.Y > 0.5f);
        Assert.InRange(other.Obj.FindInChildren<BodyMotion>()!.Obj.Position.Y, 0.01f, 0.5f);
        Run(0.5);
        Assert.InRange(Vector3.Distance(other.Obj.Position, Me.myCatchCharacterSlot.Position), 0, 0.15f);
        // By now the body has caught up. Exact equality shows that the rise leaves no offset
        // between the toy and its visible body.
        Assert.Equal(other.Obj.Position, other.Obj.FindInChildren<BodyMotion>()!.Obj.Position);
        Assert.Equal(("box", "run_box"),
            (Me.myAnimationController.myWeaponPostfix, Me.myAnimationController.myAnimator.GetCurrentState().Name));
        Assert.False(IsMarked(other));

        var place = new Vector3(1, 0, 1);
        // Only the carried toy is told that the action ends. The carrier's CatchCharacter action
        // must end with it, in the same call, which the assertion two lines below checks before
        // any time passes.
        EndAt(other, lifted.Cookie, place);
        Assert.Equal(place, other.Obj.Position);
        Assert.False(Me.myActionAgent.IsCurrentActionType(MyActionType.CatchCharacter));
        Run(0.3);
        Assert.True(IsMarked(other));
        Assert.Equal(("", "run"), (Me.myAnimationController.myWeaponPostfix, Me.myAnimationController.myAnimator.GetCurrentState().Name));
        Assert.Empty(Errors);

        static bool IsMarked(MyCharacter toy)
        {
            // Either mark counts, so the check doesn't depend on which side the toy is on.
            var marks = toy.Obj.FindInChildren<FactionMarker>()!;
            return marks.myFriendMark!.Active || marks.myFoeMark!.Active;
        }
    }

    [Theory]
    [InlineData(30), InlineData(60), InlineData(144)]
    public void A_carried_toy_does_not_block_its_carrier(int framesPerSecond)
    {
        // The player's toy waits far away in a corner. The carrier is the second toy, and the
        // carried one starts one unit beside it.
        Enter(new(-6, 0, -6), new(2, 0, 3), new(2, 0, 2));
        var carrier = Toy(1);
        Do(Toy(2), new CatchedActionEntity { CatchCharacterId = carrier.myEntity!.Id });
        Run(0.2);
        var start = carrier.Obj.Position;
        carrier.myActionAgent.DoAction(Walk(carrier, -Vector3.UnitX));
        // Clock and loop advance by the same step, one frame at a time, so that the frame rate can
        // vary. The steps add up to one second, which is why the distance expected below equals
        // the speed.
        for (var i = 0; i < framesPerSecond; i++)
        {
            Clock.Advance(1.0 / framesPerSecond);
            Loop.Step(1.0 / framesPerSecond);
        }
        Assert.Equal(start.X - carrier.myMoveAgent.GetSpeed(false), carrier.Obj.Position.X, 0.5f);
        // A carrier that collided with its load could also be pushed sideways, so the other axis
        // is checked more strictly.
        Assert.Equal(start.Z, carrier.Obj.Position.Z, 0.01f);
    }

    [Fact]
    public void A_toy_stopped_while_it_is_thrown_over_another_lands_on_the_floor()
    {
        Enter(Vector3.Zero, new(0.6f, 0, 0));
        var other = Toy(1);
        var lifted = Do(other, new CatchedActionEntity { CatchCharacterId = Me.myEntity!.Id });
        Run(0.3);
        var thrown = new LinearFlyActionEntity { Rot = Quaternion.Identity, Speed = 8, Length = 4 };
        // The throw carries the end of the lifting action with it, so the toy goes straight from
        // being held to flying.
        Do(other, thrown, new ActionEndInfo { Cookie = lifted.Cookie });
        Run(Frame);
        Assert.True(other.Obj.Position.Y > 0.5f);
        // At speed 8 a flight of length 4 takes 0.5 s, so after one frame the toy is still in the
        // air. The flight is ended by type, and the toy must be on the floor at once and still be
        // there a second later.
        other.myActionAgent.EndActionByType(MyActionType.KnockFly, isBreak: true);
        Assert.Equal(0, other.Obj.Position.Y, 0.01f);
        Run(1);
        Assert.Equal(0, other.Obj.Position.Y, 0.01f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_toy_caught_while_running_stands_still_even_if_nothing_holds_it()
    {
        Enter(Vector3.Zero);
        Me.myActionAgent.DoAction(Walk(Me, Vector3.UnitX));
        Run(0.5);
        var position = Me.Obj.Position;
        // The action names no weapon part that could hold the toy. The run must stop anyway, and
        // it must not resume when the action ends: only the new walk further down moves the toy
        // again.
        var caught = Do(Me, new CatchedByWeaponPartActionEntity());
        Run(0.5);
        Assert.InRange(Vector3.Distance(position, Me.Obj.Position), 0, 0.1f);
        Me.myActionAgent.EndActionByCookie(caught.Cookie);
        Run(0.5);
        Assert.InRange(Vector3.Distance(position, Me.Obj.Position), 0, 0.1f);
        Me.myActionAgent.DoAction(Walk(Me, Vector3.UnitX));
        Run(0.5);
        Assert.InRange(Vector3.Distance(position, Me.Obj.Position), 0.5f, 3);
    }

    [Fact]
    public void In_modes_without_a_bag_its_cells_disappear_with_the_last_item()
    {
        EnterSample(new() { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Bag = [517, 518] }] }, 4);
        var me = Me.myCharacterEntity!;
        me.RemoveInBag(0, 0);
        Run(Frame);
        // One item is left, so the full set of cells remains. Inactive cells are counted too,
        // because the cells must be gone after the last item and not just hidden.
        Assert.Equal(Const.BAG_CAPACITY, Scenes.All<BagCellUI>(includeInactive: true).Count());
        me.RemoveInBag(1, 0);
        Run(Frame);
        Assert.Empty(Scenes.All<BagCellUI>(includeInactive: true));
    }

    [Fact]
    public void Touching_a_bag_cell_sends_a_request_even_if_the_cell_is_empty()
    {
        EnterSample(new() { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Bag = [517] }] }, 4);
        MeManager.Instance.GameHandle = 1;
        // Without a connection, each request is logged.
        var requests = 0;
        // The whole text is compared, including the level in front. If the logged message changes,
        // the count stays at 0 and the test fails.
        Loop.Log.MessageLogged += (_, message) => requests += message == "warn: 非连接状态, 错误的RPC" ? 1 : 0;
        List<int> counts = [];
        // The bag holds one item, so the first cell is filled and the second is empty.
        foreach (var cell in Scenes.All<BagCellUI>().Take(2).ToList())
        {
            foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
            {
                Input.Push(new(kind, 0, Canvas.ToScreen(cell.Obj.Position)));
                Run(Frame);
            }
            counts.Add(requests);
        }
        // The counts are cumulative: pressing and releasing a cell gives one request, not one for
        // each of the two events.
        Assert.Equal([1, 2], counts);
    }

    [Fact]
    public void The_bag_shows_its_items_and_names_the_one_added_last()
    {
        var match = new SampleMatch
        {
            Mode = 10,
            Toys = [new() { ClassId = 110, Name = "Pip", Pos = new(3, 0, -1), Bag = [517, 518] }],
            Things = [new() { ClassId = 517, Pos = new(4, 0, -1) }],
        };
        EnterSample(match, 4);
        var cells = Scenes.All<BagCellUI>(includeInactive: true).ToList();
        Assert.Equal([true, true, false, false, false, false, false, false], cells.Select(cell => cell.myContent.Active));
        Assert.All(cells, cell => Assert.False(cell.mySelectEffect.Active));

        var box = GameObjectManager.Instance!.Find<Item>(match.Things[0].Id)!;
        // The box is of class 517, like the item already in cell 0, so it joins that cell and the
        // count becomes 2 instead of a new cell being filled.
        var packed = Do(box, new InBagActionEntity { CharacterId = Me.myEntity!.Id, BagIndex = 0 });
        Run(0.2);
        Assert.Equal(("2", true, false), (cells[0].myCountText.Content, cells[0].mySelectEffect.Active, box.Obj.Active));
        Assert.Equal(LanguageManager.Instance.GetText("517_name"), BagPanel.Instance!.myNameText.Content);
        Assert.True(BagPanel.Instance.myTipObject.Active);
        // The tip was still there after 0.2 s and must be gone after 3.4 s.
        Run(3.2);
        Assert.False(BagPanel.Instance.myTipObject.Active);

        EndAt(box, packed.Cookie, new(4, 0, -2));
        Run(1.5);
        // A single item shows no number, so the text is empty again although the cell still holds
        // one.
        Assert.Equal(("", true), (cells[0].myCountText.Content, box.Obj.Active));
        Assert.InRange(Vector3.Distance(new(4, 0, -2), box.Obj.Position), 0, 0.02f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_item_taken_out_of_a_bag_does_not_take_on_the_size_of_its_owner()
    {
        var match = new SampleMatch { Mode = 17, Toys = [new() { ClassId = 110, Name = "Pip" }], Things = [new() { ClassId = 517 }] };
        EnterSample(match);
        // 5000 adds one half, so the owner grows to 1.5 times its size. The wait lets it finish
        // growing before the item is packed; an item that kept its owner's scale would then come
        // out at 1.5 instead of 1.
        Me.myCharacterEntity!.AddPassivePropDict(new() { [PropType.Scale] = 5000 });
        Run(3);
        var box = GameObjectManager.Instance!.Find<Item>(match.Things[0].Id)!;
        var packed = Do(box, new InBagActionEntity { CharacterId = Me.myEntity!.Id });
        Run(0.2);
        EndAt(box, packed.Cookie, Vector3.UnitX);
        Assert.Equal(Vector3.One, box.Obj.WorldScale);
    }
}
