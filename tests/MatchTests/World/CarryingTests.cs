using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Toys that lift others, and things in a bag.</summary>
public class CarryingTests : MatchTest
{
    [Fact]
    public void Who_is_lifted_goes_where_his_carrier_goes_until_he_is_put_down()
    {
        Enter(Vector3.Zero, new(0.6f, 0, 0));
        var other = Toy(1);
        var lift = new CatchCharacterActionEntity { CatchedCharacterId = other.myEntity!.Id, Time = 2 };
        var lifted = new CatchedActionEntity { CatchCharacterId = Me.myEntity!.Id };
        lifted.CatchCookie = Record(lift).Cookie;
        lift.CatchedActionCookie = Record(lifted).Cookie;
        other.myActionAgent.DoAction(lifted);
        Me.myActionAgent.DoAction(lift);
        Me.myActionAgent.DoAction(Walk(Me, -Vector3.UnitX));
        // He is there at once, but his body is seen to rise.
        Run(2 * Frame);
        Assert.True(other.Obj.Position.Y > 0.5f);
        Assert.InRange(other.Obj.FindInChildren<BodyMotion>()!.Obj.Position.Y, 0.01f, 0.5f);
        Run(0.5);
        Assert.InRange(Vector3.Distance(other.Obj.Position, Me.myCatchCharacterSlot.Position), 0, 0.15f);
        Assert.Equal(other.Obj.Position, other.Obj.FindInChildren<BodyMotion>()!.Obj.Position);
        Assert.Equal(("box", "run_box"), (Me.myAnimationController.myWeaponPostfix, Me.myAnimationController.myAnimator.Current().Name));
        Assert.False(IsMarked(other));

        var place = new Vector3(1, 0, 1);
        EndAt(other, lifted.Cookie, place);
        Assert.Equal(place, other.Obj.Position);
        Assert.False(Me.myActionAgent.IsCurrentActionType(MyActionType.CatchCharacter));
        Run(0.3);
        Assert.True(IsMarked(other));
        Assert.Equal(("", "run"), (Me.myAnimationController.myWeaponPostfix, Me.myAnimationController.myAnimator.Current().Name));
        Assert.Empty(Errors);

        static bool IsMarked(MyCharacter toy)
        {
            var marks = toy.Obj.FindInChildren<FactionMarker>()!;
            return marks.myFriendMark!.Active || marks.myFoeMark!.Active;
        }
    }

    [Theory]
    [InlineData(30), InlineData(60), InlineData(144)]
    public void Who_is_carried_is_not_in_his_carriers_way(int framesASecond)
    {
        Enter(new(-6, 0, -6), new(2, 0, 3), new(2, 0, 2));
        var carrier = Toy(1);
        Do(Toy(2), new CatchedActionEntity { CatchCharacterId = carrier.myEntity!.Id });
        Run(0.2);
        var start = carrier.Obj.Position;
        carrier.myActionAgent.DoAction(Walk(carrier, -Vector3.UnitX));
        for (var i = 0; i < framesASecond; i++)
        {
            Clock.Turn(1.0 / framesASecond);
            Loop.Step(1.0 / framesASecond);
        }
        Assert.Equal(start.X - carrier.myMoveAgent.GetSpeed(false), carrier.Obj.Position.X, 0.5f);
        Assert.Equal(start.Z, carrier.Obj.Position.Z, 0.01f);
    }

    [Fact]
    public void Whoever_is_stopped_as_he_is_thrown_over_somebody_stands_on_the_floor()
    {
        Enter(Vector3.Zero, new(0.6f, 0, 0));
        var other = Toy(1);
        var lifted = Do(other, new CatchedActionEntity { CatchCharacterId = Me.myEntity!.Id });
        Run(0.3);
        var thrown = new LinearFlyActionEntity { Rot = Quaternion.Identity, Speed = 8, Length = 4 };
        Do(other, thrown, new ActionEndInfo { Cookie = lifted.Cookie });
        Run(Frame);
        Assert.True(other.Obj.Position.Y > 0.5f);
        other.myActionAgent.EndActionByType(MyActionType.KnockFly, isBreak: true);
        Assert.Equal(0, other.Obj.Position.Y, 0.01f);
        Run(1);
        Assert.Equal(0, other.Obj.Position.Y, 0.01f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_caught_while_he_runs_stands_still_even_if_nothing_holds_him()
    {
        Enter(Vector3.Zero);
        Me.myActionAgent.DoAction(Walk(Me, Vector3.UnitX));
        Run(0.5);
        var place = Me.Obj.Position;
        var caught = Do(Me, new CatchedByWeaponPartActionEntity());
        Run(0.5);
        Assert.InRange(Vector3.Distance(place, Me.Obj.Position), 0, 0.1f);
        Me.myActionAgent.EndActionByCookie(caught.Cookie);
        Run(0.5);
        Assert.InRange(Vector3.Distance(place, Me.Obj.Position), 0, 0.1f);
        Me.myActionAgent.DoAction(Walk(Me, Vector3.UnitX));
        Run(0.5);
        Assert.InRange(Vector3.Distance(place, Me.Obj.Position), 0.5f, 3);
    }

    [Fact]
    public void Where_nobody_fills_his_bag_it_goes_with_the_last_thing_in_it()
    {
        EnterSample(new() { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Bag = [517, 518] }] }, 4);
        var me = Me.myCharacterEntity!;
        me.RemoveInBag(0, 0);
        Run(Frame);
        Assert.Equal(Const.BAG_CAPACITY, Scenes.All<BagCellUI>(inactiveToo: true).Count());
        me.RemoveInBag(1, 0);
        Run(Frame);
        Assert.Empty(Scenes.All<BagCellUI>(inactiveToo: true));
    }

    [Fact]
    public void A_touch_asks_the_server_for_what_is_in_a_cell_also_in_an_empty_one()
    {
        EnterSample(new() { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Bag = [517] }] }, 4);
        MeManager.Instance.GameHandle = 1;
        var asked = 0;
        Loop.Log.MessageLogged += (_, message) => asked += message == nameof(ReqType.GAME_BAG_CLICK) ? 1 : 0;
        List<int> counts = [];
        foreach (var cell in Scenes.All<BagCellUI>().Take(2).ToList())
        {
            foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
            {
                Input.Push(new(kind, 0, Canvas.ToScreen(cell.Obj.Position)));
                Run(Frame);
            }
            counts.Add(asked);
        }
        Assert.Equal([1, 2], counts);
    }

    [Fact]
    public void The_bag_shows_what_is_in_it_and_tells_of_what_came_last()
    {
        var match = new SampleMatch
        {
            Mode = 10,
            Toys = [new() { ClassId = 110, Name = "Pip", Pos = new(3, 0, -1), Bag = [517, 518] }],
            Things = [new() { ClassId = 517, Pos = new(4, 0, -1) }],
        };
        EnterSample(match, 4);
        var cells = Scenes.All<BagCellUI>(inactiveToo: true).ToList();
        Assert.Equal([true, true, false, false, false, false, false, false], cells.Select(cell => cell.myContent.Active));
        Assert.All(cells, cell => Assert.False(cell.mySelectEffect.Active));

        var box = GameObjectManager.Instance!.Find<Item>(match.Things[0].Id)!;
        var packed = Do(box, new InBagActionEntity { CharacterId = Me.myEntity!.Id, BagIndex = 0 });
        Run(0.2);
        Assert.Equal(("2", true, false), (cells[0].myCountText.Content, cells[0].mySelectEffect.Active, box.Obj.Active));
        Assert.Equal(LanguageManager.Instance.GetText("517_name"), BagPanel.Instance!.myNameText.Content);
        Assert.True(BagPanel.Instance.myTipObject.Active);
        Run(3.2);
        Assert.False(BagPanel.Instance.myTipObject.Active);

        EndAt(box, packed.Cookie, new(4, 0, -2));
        Run(1.5);
        Assert.Equal(("", true), (cells[0].myCountText.Content, box.Obj.Active));
        Assert.InRange(Vector3.Distance(new(4, 0, -2), box.Obj.Position), 0, 0.02f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_comes_out_of_a_bag_is_not_as_large_as_whoever_had_it()
    {
        var match = new SampleMatch { Mode = 17, Toys = [new() { ClassId = 110, Name = "Pip" }], Things = [new() { ClassId = 517 }] };
        EnterSample(match);
        Me.myCharacterEntity!.AddPassivePropDict(new() { [PropType.Scale] = 5000 });
        Run(3);
        var box = GameObjectManager.Instance!.Find<Item>(match.Things[0].Id)!;
        var packed = Do(box, new InBagActionEntity { CharacterId = Me.myEntity!.Id });
        Run(0.2);
        EndAt(box, packed.Cookie, Vector3.UnitX);
        Assert.Equal(Vector3.One, box.Obj.WorldScale);
    }
}
