/*
 * Checks what a toy shows and what its state allows: visibility flags, faction rings, health and
 * growth, cooldowns, and the animation chosen for running, dying, being pushed or lying flat.
 * Changes go in either through the toy's own methods or as actions through Do, and are read back
 * from events, renderers and the animator. Some results are there at once, such as flags, while
 * animations fade and sizes grow over time, which is why some assertions need a Run first.
 */
using System.Numerics;
using Client;
using Common;

namespace MatchTests.World;

/// <summary>Visibility, properties and animations of toys.</summary>
public class CharacterTests : MatchTest
{
    [Fact]
    public void A_toy_is_visible_once_no_reason_hides_it()
    {
        Enter(Vector3.Zero);
        var changes = 0;
        Me.OnVisibleUpdated += _ => changes++;
        Me.SetVisible(false, VisibleFlag.FADE);
        Me.SetVisible(false, VisibleFlag.HIDE);
        Me.SetVisible(true, VisibleFlag.FADE);
        // Showing the toy again for one reason clears only that flag; the other still hides it.
        // The event has fired once in three calls, because it reports changes of the overall
        // visibility and not of single flags.
        Assert.Equal((false, true, false, 1), (Me.Visible, Me.GetVisibleFlag(VisibleFlag.FADE), Me.CNVisible, changes));
        Assert.All(Me.myRenderers, renderer => Assert.False(renderer.Enabled));
        Me.SetVisible(true, VisibleFlag.HIDE);
        Assert.Equal((true, true, 2), (Me.Visible, Me.CNVisible, changes));
        Assert.All(Me.myRenderers, renderer => Assert.True(renderer.Enabled));
    }

    [Fact]
    public void A_ring_shows_whose_side_a_toy_is_on_unless_it_is_hidden()
    {
        Enter(Vector3.Zero, new(2, 0, 0), new(-2, 0, 0));
        Run(2 * Frame);
        // The toys that Enter adds after the player's own take alternating sides, a foe first and
        // then a friend.
        Assert.Equal(["Own", "Foe", "Friend"], new[] { Me, Toy(1), Toy(2) }.Select(Ring));
        Toy(1).SetVisible(false, VisibleFlag.HIDE);
        Assert.Equal("", Ring(Toy(1)));

        // Marks are tested for being active in the whole tree, so a ring hidden through one of its
        // parents counts as hidden.
        static string Ring(MyCharacter toy) =>
            string.Join(", ", toy.Obj.Find("Ground/Mark/Ring")!.Children.Where(mark => mark.ActiveInTree).Select(mark => mark.Name));
    }

    [Fact]
    public void Losing_health_fills_the_gauge_and_growth_is_visible()
    {
        Enter(Vector3.Zero);
        var entity = Me.myCharacterEntity!;
        var events = new List<string>();
        Me.OnHpUpdated += _ => events.Add("hp");
        Me.OnDamage += (_, _, hp) => events.Add($"damage {hp}");
        Me.SetHp(6000);
        // The loss is 4000, from 10000 to 6000. Healing to 8000 below raises the health event
        // again but must leave the anger as it is.
        Assert.Equal(Formula.GetDamageAnger(4000, entity.PropDict), entity.Anger);
        var anger = entity.Anger;
        Me.SetHp(8000);
        Me.HandleOnDamage(null, 0, playDamageAnimation: true);
        Assert.Equal((anger, 8000), (entity.Anger, entity.Hp));
        Assert.Equal(["hp", "hp", "damage 0"], events);

        entity.AddPassivePropDict(new() { [PropType.Scale] = 5000 });
        // 5000 means one half more, so the target is 1.5. The target changes at once, the visible
        // size only over the next two seconds.
        Assert.Equal(1.5f, Me.myTargetScale, 0.001f);
        Run(2);
        Assert.Equal(1.5f, Me.Obj.LocalScale.X, 0.002f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_skill_waits_for_its_cooldown_and_for_running_actions()
    {
        Enter(Vector3.Zero);
        // The skill must cost no energy, so that the cooldown and the running action are the only
        // things that can forbid it here.
        var info = GameEntityManager.Instance.EntityInfoDict.Values.OfType<SkillInfo>().First(info => info.Cd > 0 && info.CostEnegy == 0);
        var skill = info.ClassId;
        Assert.Equal((0f, true), (Me.GetCdRemain(skill), Me.CanDoSkill(skill)));
        Me.DoCd(skill);
        Assert.Equal(info.Cd, Me.GetCdRemain(skill), 0.01f);
        Assert.False(Me.CanDoSkill(skill));
        Run(info.Cd + 0.1);
        Assert.True(Me.CanDoSkill(skill));
        Do(Me, MyActionType.Die);
        Assert.Equal((false, false, true), (Me.CanDoSkill(skill), Me.CanTurn(), Me.CanDoSkill(-7)));
    }

    [Fact]
    public void The_run_animation_depends_on_the_facing_and_on_the_held_weapon()
    {
        Enter(Vector3.Zero);
        // The toy runs along +X in each case and only its facing changes. The diagonals pin down
        // the border: at exactly 45 degrees a run counts as forward or backward, not sideways.
        var body = Me.myAnimationController;
        var diagonal = Vector3.Normalize(new(1, 0, -1));
        (Vector3, string, int)[] runs =
        [
            (Vector3.UnitX, "run", 0), (-Vector3.UnitX, "run_back", 1), (-Vector3.UnitZ, "run_left", 2), (Vector3.UnitZ, "run_right", 3),
            (diagonal, "run", 0), (-diagonal, "run_back", 1),
        ];
        foreach (var (face, state, turn) in runs)
        {
            body.OnRun(Vector3.UnitX, face, 4);
            Assert.Equal((state, turn), (State(), body.myAnimator.GetInt("turn_dir")));
            Run(0.3);
        }
        body.SetWeaponPostfix("one", 2);
        Assert.Equal("throw_one", body.AnimName("throw"));
        // The postfix was set by hand. The update derives it from what the toy really holds, which
        // is nothing, so the plain name returns.
        body.UpdateWeaponPostfix();
        Assert.Equal("throw", body.AnimName("throw"));
        body.OnStop();
        Run(0.5);
        Assert.Equal("idle", State());
        body.OnDie(Me.Obj.Right, isExplosive: false);
        Assert.Equal("dieRight", State());

        // During a fade the current state is still the old one, so the state being faded to is the
        // one of interest.
        string State() => body.myAnimator.IsFading() ? body.myAnimator.GetNextState().Name : body.myAnimator.GetCurrentState().Name;
    }

    [Fact]
    public void A_trick_moves_the_whole_body_whatever_the_toy_holds()
    {
        const int Flop = 31101;
        Enter(Vector3.Zero);
        var body = Me.myAnimationController;
        // The postfix makes the toy animate as if it held a weapon; the trick must still appear in
        // the animator's default layer.
        body.SetWeaponPostfix("one", 2);
        TriggerManager.Play(Flop, Me.Obj);
        Run(0.1);
        Assert.Equal("trick_flop", body.myAnimator.GetCurrentState().Name);
    }

    [Theory]
    [InlineData(0, "pushed", "idle")]
    [InlineData(41003, "stun", "stun")]
    public void A_pushed_toy_skids_on_its_heels_unless_an_effect_holds_it_in_a_pose(int effect, string meanwhile, string afterwards)
    {
        Enter(new Vector3(-3, 0, 1));
        var body = Me.myAnimationController.myAnimator;
        // The time of -1 sets no end, so the stun outlasts the push and its pose can be seen again
        // afterwards.
        Do(Me, new StatusActionEntity { ActionType = MyActionType.Stun, Time = -1, EffectID = effect });
        Run(0.5);
        // A push of length 2 at speed 8 takes 0.25 s. The first check at 0.2 s falls within it,
        // the second after it, with the toy moved from -3 to -1.
        Do(Me, new KnockBackActionEntity { Pos = Me.Obj.Position, Dir = Vector3.UnitX, Speed = 8, Length = 2 });
        Run(0.2);
        Assert.Equal(meanwhile, body.GetCurrentState().Name);
        Run(0.5);
        Assert.Equal((-1, afterwards), (MathF.Round(Me.Obj.Position.X, 2), body.GetCurrentState().Name));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_flattened_toy_stays_flat_while_it_runs()
    {
        Enter(new Vector3(-3, 0, 1));
        Do(Me, new FlatActionEntity { Time = -1, EffectID = 41005 });
        Run(0.1);
        Me.myActionAgent.DoAction(Walk(Me, Vector3.UnitX));
        Run(0.3);
        Assert.Equal("flat", Me.myAnimationController.myAnimator.GetCurrentState().Name);
        // The walk goes on while the toy is flat. Once the flat action ends, the run shows without
        // a new walk being started.
        Me.myActionAgent.EndActionByType(MyActionType.Flat, isBreak: true);
        Run(0.8);
        Assert.Equal("run", Me.myAnimationController.myAnimator.GetCurrentState().Name);
        Assert.Empty(Errors);
    }
}
