/*
 * Stages small scenes around the middle of a Duel's match and checks who is hurt, who gets an item
 * and how long a stun lasts. The tests place toys, let the world run so that the posted changes
 * happen, and then compare losses, experience or running actions.
 */
using System.Numerics;
using Common;
using Server;

namespace NetTests;

/// <summary>Who is hit, who gets what, and what it costs him.</summary>
public class FairnessTests : Duel
{
    /// <summary>
    /// Places a toy at an offset from middle, on the match's scheduler, so it happens only when the
    /// world runs. The calls with anna and ben give absolute places instead and add middle
    /// themselves.
    /// </summary>
    void Put(CharacterEntity toy, Vector3 way) => match.Scheduler.Post(() => match.Movement.SetPos(toy, middle + way));

    [Theory]
    [InlineData(ReqType.GAME_BTN_ATTACK_UP)]
    [InlineData(ReqType.GAME_BTN_THROW_UP)]
    public void Whoever_strikes_hurts_enemies_and_none_of_his_friends(int button)
    {
        Put(anna, middle);
        Arm(301);
        Put(Mate, new(0, 0, 0.9f));
        Put(Ben, new(0.6f, 0, 1.2f));
        world.Run(0.3);
        Press(button);
        world.Run(1.5);
        Assert.Equal((0, true), (Lost(Mate), Lost(Ben) > 0));
    }

    /// <summary>Both touch it.</summary>
    [Theory]
    [InlineData(0.25f, true)]
    [InlineData(0.45f, false)]
    public void Of_two_who_want_a_thing_the_nearer_one_gets_it(float place, bool isAnnas)
    {
        Put(anna, middle);
        // At 0.25 the thing is 0.25 from Anna and 0.45 from Ben; at 0.45 it is the other way
        // round.
        Put(ben, middle + new Vector3(0.7f, 0, 0));
        match.Scheduler.Post(() =>
        {
            Anna.SetExp(0);
            Ben.SetExp(0);
            match.Add(EntityFactory.Create(match.Game, 501, middle + new Vector3(place, 0, 0), Quaternion.Identity)!);
        });
        world.Run(0.3);
        Assert.Equal((isAnnas, !isAnnas), (Anna.Exp > 0, Ben.Exp > 0));
    }

    [Fact]
    public void A_trap_waits_for_enemies_of_whoever_has_laid_it()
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
        Assert.Equal((0, 0, true), (Lost(Anna), Lost(Mate), Lost(Ben) > 0));
    }

    [Fact]
    public void Short_stars_do_not_end_long_ones()
    {
        var stars = StatusCatalogue.Instance.StatusInfoDict.Values.Where(status => status.ActionType == MyActionType.Stun).ToList();
        var (shortest, longest) = (stars.MinBy(status => status.Time)!, stars.MaxBy(status => status.Time)!);
        match.Scheduler.Post(() =>
        {
            match.Statuses.Start(longest.ClassId, Ben, Anna);
            // The shorter stun begins while the longer one runs. If it replaced that one, Ben
            // would be free before the first look, 0.2 short of the longer time.
            match.Statuses.Start(shortest.ClassId, Ben, Anna);
        });
        world.Run(longest.Time - 0.2);
        Assert.True(Ben.IsRunning(MyActionType.Stun));
        world.Run(0.4);
        Assert.False(Ben.IsRunning(MyActionType.Stun));
    }
}
