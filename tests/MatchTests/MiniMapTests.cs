using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

public class MiniMapTests : MatchTest
{
    static MiniMapUI Map => MiniMapUI.Instance!;
    static MiniMapNormalPoint PointOf(MyCharacter toy) =>
        Map.PtList.OfType<MiniMapNormalPoint>().Single(point => point.Entity == toy.myEntity);

    [Fact]
    public void The_map_always_shows_friends_but_enemies_only_near_one()
    {
        Enter(Vector3.Zero, new(6, 0, 0), new(-8, 0, 4));
        var (enemy, friend) = (Toy(1), Toy(2));
        Assert.Equal([true, false, true], new[] { Me, enemy, friend }.Select(toy => PointOf(toy).Obj.Active));
        enemy.SetPosition(new(-8, 0, 2));
        Run(2 * Frame);
        Assert.True(PointOf(enemy).Obj.Active);
        enemy.SetVisible(false, VisibleFlag.FADE);
        Run(2 * Frame);
        Assert.False(PointOf(enemy).Obj.Active);

        // The friend is up and to the left of the player's toy, as on the screen.
        var offset = PointOf(friend).Obj.Position - PointOf(Me).Obj.Position;
        Assert.Equal((-2f, true), (MathF.Round(offset.X / offset.Y, 2), offset.Y > 0));
        Assert.Equal(270, Space.ToEulerAngles(MiniMapUI.TransformWorldRot(Space.Rotation(0, 90, 0))).Z, 0.01f);

        // Toys that are knocked out show a cross instead of their spot.
        Do(friend, new DieActionEntity());
        var point = PointOf(friend);
        Assert.Equal((point.myFriendSprite[1], point.myColorArray[1]), (point.myStateImage.Sprite, point.myStateImage.Colour));
        Assert.Equal(0, point.myNormalBG.Colour.A);

        // Toys that have grown large show the crown of their side instead.
        foreach (var (toy, crown) in new[] { (Me, "crown"), (enemy, "crown_red") })
        {
            toy.myCharacterEntity!.SetExp(40);
            point = PointOf(toy);
            Assert.Equal((crown, Colour.White), (point.myStateImage.Sprite!.Name, point.myStateImage.Colour));
            Assert.Equal((0, 0), (point.myNormalBG.Colour.A, point.myNormalOutline.Colour.A));
        }
        GameObjectManager.Instance!.RemoveGameObject(friend.myEntity!.Id, immediate: true);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Points_keep_their_order_and_disappear_with_their_objects()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var manager = GlobalMiniMapManager.Instance!;
        var (high, low) = (Template(priority: 1), Template(priority: 0));
        var first = manager.AddPoint(high, Toy(1).Obj);
        for (var i = 0; i < 150; i++) manager.AddPoint(low, new SceneObject("thing"));
        Run(2 * Frame);
        var order = Map.PtList.OfType<GlobalMiniMapPoint>().Select(point => point.Index).ToList();
        Assert.Equal((151, first), (order.Count, order[^1]));
        Assert.Equal(order[..^1].Order(), order[..^1]);

        var thing = new SceneObject("thing");
        manager.AddPoint(high, thing);
        manager.AddPoint(low, Toy(1).myEntity!);
        Run(2 * Frame);
        var point = Map.PtList.OfType<GlobalMiniMapPoint>().Single(point => point.Object == thing);
        Assert.True(point.Obj.Active);
        thing.DestroyNow();
        Run(2 * Frame);
        Assert.False(point.Obj.Active);
        Game.FireRemoveEntity(Toy(1).myEntity!.Id);
        Assert.DoesNotContain(Map.PtList, point => point is GlobalMiniMapPoint { Entity: not null });
        manager.RemovePoint(first);
        manager.RemovePoint(first);
        Assert.DoesNotContain(Map.PtList, point => point.Index == first);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_present_keeps_the_size_of_all_points_when_the_map_grows()
    {
        Enter(Vector3.Zero);
        GlobalMiniMapManager.Instance!.AddPoint(Templates.Find("Match/_MapPresent")!, new SceneObject("present"));
        var small = new Vector3(0.2f);
        Map.SetPtScale(small);
        Run(0.4f);
        Assert.Equal(small, Map.PtList.OfType<GlobalMiniMapPoint>().Single().Obj.LocalScale);
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_mark_hides_the_point_of_the_players_toy()
    {
        Enter(Vector3.Zero);
        foreach (var mark in (string[])["Marble", "Star", "Bomb", "Boss"])
            Assert.True(Templates.Find($"Match/_Map{mark}")!.Get<MiniMapPoint>()!.myPrioroity < PointOf(Me).myPrioroity, mark);
    }

    static SceneObject Template(int priority)
    {
        var template = new SceneObject("point") { Active = false };
        template.Add<Image>();
        template.Add<GlobalMiniMapPoint>().myPrioroity = priority;
        return template;
    }
}
