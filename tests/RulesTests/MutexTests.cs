/*
 * Checks the tables that decide what happens when an action or an accessory meets one that is
 * already there. The first test reads the shipped action tables through the shared
 * StateMutexManager. The second gives a manager of its own small tables in a TestContent folder,
 * to show how they are layered. The third does the same as the first for accessories. In each
 * lookup the running or worn item comes first and the new one second, and swapping them can change
 * the answer.
 */
using Common;
using static Common.ActionBehaviour;
using static Common.MyActionType;

namespace RulesTests;

public class MutexTests
{
    // As a rule, effects on a toy interrupt its own actions, and it can't start a new action while one runs.
    [Theory]
    [InlineData(Move, Throw, Paral)]
    [InlineData(Move, Skill, Immediate)]
    [InlineData(Throw, Throw, Discard)]
    [InlineData(Throw, Stun, Immediate)]
    [InlineData(Skill, Move, Discard)]
    [InlineData(Skill, Roll, Immediate)]
    [InlineData(MovableSkill, Move, Paral)]
    [InlineData(MovableSkill, Knockback, Paral)]
    [InlineData(SkillEnd, Move, Immediate)]
    [InlineData(Roll, Knockback, Discard)]
    [InlineData(Roll, Catched, Immediate)]
    [InlineData(SkillMove, KnockFly, Immediate)]
    [InlineData(Knockback, Stun, Paral)]
    [InlineData(Stun, Stun, Immediate)]
    [InlineData(Stun, Skill, Discard)]
    [InlineData(Die, Move, Discard)]
    [InlineData(Die, Relive, Immediate)]
    [InlineData(FakeDie, Reborn, Immediate)]
    [InlineData(Dance, Move, Immediate)]
    [InlineData(ArmWeapon, Die, Immediate)]
    [InlineData(Die, ArmWeapon, Discard)]
    [InlineData(Poison, Poison, Immediate)]
    [InlineData(Status, Status, Paral)]
    [InlineData(SuperArmor, Knockback, Discard)]
    [InlineData(SuperArmor, Freeze, Paral)]
    [InlineData(Invincible, Stun, Discard)]
    [InlineData(Invincible, Throw, Immediate)]
    [InlineData(NeverCatched, Catched, Discard)]
    [InlineData(Flat, Skill, Discard)]
    [InlineData(Flat, Move, Paral)]
    [InlineData(Covered, ExtraAnimation, Discard)]
    [InlineData(Restriction, Move, Discard)]
    [InlineData(Restriction, Turn, Paral)]
    [InlineData(CoveredByBubble, Knockback, Immediate)]
    [InlineData(CoveredByBubble, CoveredByBubble, Discard)]
    [InlineData(NeverStun, CoveredByBubble, Discard)]
    [InlineData(Catched, Knockback, Discard)]
    [InlineData(Aim, Turn, Paral)]
    [InlineData(Aim, Throw, Immediate)]
    [InlineData(WeaponArmed, WeaponFly, Immediate)]
    [InlineData(WeaponArmed, WeaponAim, Paral)]
    [InlineData(WeaponAim, WeaponSpared, Immediate)]
    [InlineData(WeaponCannotArm, WeaponArmed, Discard)]
    [InlineData(AccessoryWeared, Fall, Immediate)]
    [InlineData(BubbleScale, BubbleFly, Immediate)]
    [InlineData(BubbleFly, BubbleCover, Paral)]
    public void The_tables_decide_how_a_new_action_affects_a_running_one(MyActionType running, MyActionType next, ActionBehaviour behaviour)
    {
        Shipped.Load();
        Assert.Equal(behaviour, StateMutexManager.Instance.GetBehaviour(running, next));
    }

    [Fact]
    public void A_later_table_overrides_single_cells_of_an_earlier_one()
    {
        // A table with its two header rows and no actions. The test supplies all four files, and
        // the empty ones add no cells.
        const string Empty = "string\nfrom\n";
        // The first row holds column types, the second names the new actions, and each later row
        // begins with the running action. The weapon table repeats the cell for Move and Throw but
        // leaves the one for Roll blank.
        using var content = new TestContent(
            ("state_mutex.csv", "string,string,string\nfrom,Throw,Roll\nMove,Discard,Discard\nTurn,Merge,\n"),
            ("state_mutex_weapon.csv", "string,string,string\nfrom,Throw,Roll\nMove,Immediate,\n"),
            ("state_mutex_accessory.csv", Empty),
            ("state_mutex_bubble.csv", Empty));
        // Created after the content, because Init reads its tables through Host.Current, which
        // TestContent has just replaced. A separate instance also keeps these cells out of the
        // shared manager that the test above uses.
        var manager = new StateMutexManager();
        manager.Init();
        // The weapon table turns Discard into Immediate here. Its blank cell for Roll doesn't
        // erase the earlier Discard, and the row for Turn, which it lacks, stays as it was.
        Assert.Equal(Immediate, manager.GetBehaviour(Move, Throw));
        Assert.Equal(Discard, manager.GetBehaviour(Move, Roll));
        Assert.Equal(Merge, manager.GetBehaviour(Turn, Throw));
        // No table has a row for a running Throw, so the lookup falls back to Paral.
        Assert.Equal(Paral, manager.GetBehaviour(Throw, Move));
    }

    /// <summary>
    /// The pair 1009 and 1010 is tested both ways: 1010 is discarded while 1009 is worn, but 1009
    /// can join a worn 1010.
    /// </summary>
    [Theory]
    [InlineData(1030, 1033, AccessoryMutexBehaviour.Immediate)]
    [InlineData(1009, 1010, AccessoryMutexBehaviour.Discard)]
    [InlineData(1010, 1009, AccessoryMutexBehaviour.Paral)]
    public void The_table_decides_which_accessories_exclude_each_other(int worn, int next, AccessoryMutexBehaviour behaviour)
    {
        // Shipped.Load doesn't include this manager, so the test initializes it itself.
        AccessoryMutexManager.Instance.Init();
        Assert.Equal(behaviour, AccessoryMutexManager.Instance.GetBehaviour(worn, next));
    }
}
