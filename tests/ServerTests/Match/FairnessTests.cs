/*
 * Places toys and items at exact offsets around the middle and checks whom the server picks as
 * target or winner, and how overlapping stuns combine. The tests change the match through posted
 * actions, run the world and then read the health, experience or status of the server's toys.
 */
using System.Numerics;
using Common;
using Server;

namespace ServerTests;

/// <summary>Whom attacks and traps hit, who gets an item, and how long a stun lasts.</summary>
public class FairnessTests : Duel
{
    /// <summary>
    /// Takes an offset from the middle, unlike the inherited Put for clients, which takes a
    /// position. The move is posted, so the world has to run before it counts.
    /// </summary>
    void Put(CharacterEntity toy, Vector3 offset) => match.Scheduler.Post(() => match.Movement.SetPos(toy, middle + offset));

    [Theory]
    [InlineData(ReqType.GAME_BTN_ATTACK_UP)]
    [InlineData(ReqType.GAME_BTN_THROW_UP)]
    public void Attacks_hurt_enemies_but_not_friends(int button)
    {
        Put(anna, middle);
        Equip(301);
        // The friend stands nearer than Ben, at 0.9 against about 1.34, so an attack that didn't
        // spare friends would have every chance to hit it.
        Put(Mate, new(0, 0, 0.9f));
        Put(Ben, new(0.6f, 0, 1.2f));
        world.Run(0.3);
        Press(button);
        world.Run(1.5);
        Assert.Equal((0, true), (LostHealth(Mate), LostHealth(Ben) > 0));
    }

    /// <summary>Both toys touch the item.</summary>
    [Theory]
    [InlineData(0.25f, true)]
    [InlineData(0.45f, false)]
    public void The_nearer_of_two_toys_gets_an_item(float x, bool isAnnas)
    {
        Put(anna, middle);
        Put(ben, middle + new Vector3(0.7f, 0, 0));
        match.Scheduler.Post(() =>
        {
            // Starting from zero, any experience shows who got the item: at 0.25 Anna is 0.25 away
            // and Ben 0.45.
            Anna.SetExp(0);
            Ben.SetExp(0);
            match.Add(EntityFactory.Create(match.Game, 501, middle + new Vector3(x, 0, 0), Quaternion.Identity)!);
        });
        world.Run(0.3);
        Assert.Equal((isAnnas, !isAnnas), (Anna.Exp > 0, Ben.Exp > 0));
    }

    [Fact]
    public void A_trap_is_only_triggered_by_enemies_of_its_owner()
    {
        Put(anna, middle);
        var trap = (ItemEntity)EntityFactory.Create(match.Game, 516, middle, Quaternion.Identity)!;
        trap.SourceInfo = StatusSystem.ToSourceInfo(Anna);
        match.Scheduler.Post(() => match.Add(trap));
        Put(Mate, new(0.3f, 0, 0));
        world.Run(1);
        Assert.True(match.Game.HasEntity(trap.Id));
        Put(ben, middle + new Vector3(-0.3f, 0, 0));
        world.Run(0.5);
        Assert.False(match.Game.HasEntity(trap.Id));
        Assert.Equal((0, 0, true), (LostHealth(Anna), LostHealth(Mate), LostHealth(Ben) > 0));
    }

    [Fact]
    public void A_short_stun_does_not_end_a_longer_one()
    {
        var stuns = StatusCatalogue.Instance.StatusInfoDict.Values.Where(status => status.ActionType == MyActionType.Stun).ToList();
        var (shortest, longest) = (stuns.MinBy(status => status.Time)!, stuns.MaxBy(status => status.Time)!);
        match.Scheduler.Post(() =>
        {
            match.Statuses.Start(longest.ClassId, Ben, Anna);
            match.Statuses.Start(shortest.ClassId, Ben, Anna);
        });
        // Both stuns start together, so the longer one must still hold 0.2 before its time is up
        // and be over 0.2 after it. The shorter one may neither end nor extend it.
        world.Run(longest.Time - 0.2);
        Assert.True(Ben.IsRunning(MyActionType.Stun));
        world.Run(0.4);
        Assert.False(Ben.IsRunning(MyActionType.Stun));
    }
}
