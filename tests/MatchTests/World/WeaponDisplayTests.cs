/*
 * Checks how weapons and a bubble look, sound, move and attach in a running match. A test begins
 * with Enter, which lays one item near the player's toy, or with Hold or EnterSample, which can
 * start with a weapon already in a hand. It then plays actions or messages of the server, lets
 * game time pass with Run and reads the scene objects. Where a check follows an action without
 * Run, the change must be immediate. Actions carry cookies, by which a test later ends exactly one
 * of them.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

public class WeaponDisplayTests : MatchTest
{
    /// <summary>Enters a match with an item in front of the player's toy.</summary>
    /// <param name="prepare">Changes the item before the scene is loaded.</param>
    T Enter<T>(int classId, Action<GameEntity>? prepare = null) where T : MyGameObject
    {
        // The item lies one unit from the origin, where the player's toy starts by default.
        var thing = new SampleMatch.Thing { ClassId = classId, Pos = new(1, 0, 0) };
        var match = new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110 }], Things = [thing] };
        match.Enter();
        // The entities exist before the scene is loaded, but their game objects do not. A change
        // made here is therefore what the display finds when it is created, as for a player who
        // joins late.
        prepare?.Invoke(Game.EntityDict.Values.Single(entity => entity.Info.ClassId == classId));
        Scenes.Load(match.Scene);
        Run(0.1);
        // Single also fails when the class was created twice or has another display type than T.
        return GameObjectManager.Instance!.myObjectList.OfType<T>().Single(weapon => weapon.myClassId == classId);
    }

    [Fact]
    public void A_weapon_sounds_when_it_lands_but_not_when_the_match_begins()
    {
        var pan = Enter<WeaponNormal>(301);
        var sound = pan.Obj.Get<AudioSource>()!;
        Assert.False(sound.IsPlaying);
        // The end of an action is raised by hand, without an action, so the sound can only come
        // from this event and not from loading the scene.
        pan.myActionAgent.FireActionEnd(null, false);
        Run(2 * Frame);
        Assert.True(sound.IsPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_new_weapon_rotates_in_the_air_until_somebody_takes_it()
    {
        var pan = Enter<WeaponNormal>(301);
        // The height is taken before the spawn action, because that action lifts the weapon.
        var groundHeight = pan.Obj.Position.Y;
        Do(pan, new WeaponSpawnActionEntity());
        Run(0.5);
        var facing = pan.Obj.Rotation;
        Run(0.5);
        Assert.NotEqual(facing, pan.Obj.Rotation);
        Assert.True(pan.Obj.Position.Y > groundHeight + 0.1f);

        // Taking the weapon must end the rotation and the floating: a second later it has to rest
        // exactly at its pick position in the hand.
        Do(pan, new WeaponArmedActionEntity { CharacterId = Me.myEntity!.Id });
        Run(1);
        Assert.Equal(0, Vector3.Distance(pan.myPickPosition * pan.Obj.LocalScale.X, pan.Obj.LocalPosition), 0.001f);
        // A quaternion and its negative describe the same rotation, so a dot product of 1 or -1
        // means that the two agree. Hence the absolute value.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(Space.Rotation(pan.myPickRotation), pan.Obj.LocalRotation)), 0.001f);
    }

    /// <summary>
    /// Growth is tested both before the weapon is taken and while it is held. Each Grow adds 5000
    /// to the scale property, which is half of the normal size: 1 becomes 1.5 and then 2. The
    /// entity's scale follows the toy, while the local scale stays 1, because the weapon hangs
    /// below the toy and inherits its size. Scaling it locally as well would count the growth
    /// twice.
    /// </summary>
    [Fact]
    public void A_weapon_has_the_size_of_the_toy_that_takes_it_and_grows_with_it()
    {
        var pan = Enter<WeaponNormal>(301);
        Grow();
        Do(pan, new WeaponArmedActionEntity { CharacterId = Me.myEntity!.Id });
        Do(Me, new ArmWeaponActionEntity { WeaponId = pan.myEntity!.Id });
        Run(1);
        Assert.Equal((1.5f, 1f), (pan.myWeaponEntity!.Scale, pan.Obj.LocalScale.X));
        Grow();
        Run(1);
        Assert.Equal((2f, 1f), (pan.myWeaponEntity.Scale, pan.Obj.LocalScale.X));

        static void Grow() => Me.myCharacterEntity!.AddPassivePropDict(new() { [PropType.Scale] = 5000 });
    }

    [Fact]
    public void A_box_that_covers_a_toy_keeps_its_size()
    {
        var box = Enter<WeaponCover>(310);
        // This action is kept because it must survive the end of the cover action that is laid
        // over it.
        var armed = Do(box, new WeaponArmedActionEntity { CharacterId = Me.myEntity!.Id });
        Do(Me, new ArmWeaponActionEntity { WeaponId = box.myEntity!.Id });
        var cover = Do(box, new WeaponCoverActionEntity { CharacterId = Me.myEntity.Id });
        // The box slows the toy down, and every change of a property recomputes the sizes.
        Me.myCharacterEntity!.AddPassivePropDict(new() { [PropType.SpeedScale] = -5000 });
        Run(1);
        Assert.Equal((box.myCoverScale, box.myCoverPos), (box.Obj.LocalScale.X, box.Obj.LocalPosition));
        // Only the cover ends. The armed action below it takes over again, so the box returns to
        // scale 1 and to its pick position, and the handler is left with that single action.
        box.myActionAgent.EndActionByCookie(cover.Cookie);
        Run(1);
        Assert.Equal((1f, box.myPickPosition), (box.Obj.LocalScale.X, box.Obj.LocalPosition));
        Assert.Equal([armed], box.myActionAgent.myHandler!.Actions);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_empty_gun_is_thrown_and_a_dryer_recharges_automatically()
    {
        var gun = Enter<WeaponGun>(305);
        var changes = 0;
        gun.BulletChangedEvent += () => changes++;
        // The second 5000 repeats the first and must raise no event, so three messages give two
        // changes.
        foreach (var bullets in new[] { 5000, 5000, 0 })
            Receive<MsgSetBullet>(new WeaponBulletMsg { WeaponId = gun.myEntity!.Id, Bullet = bullets });
        // Without bullets the gun cannot do its skill, yet it still names an attack skill, and its
        // animations switch to the postfix for an empty gun.
        Assert.Equal((2, false, 13051, "no_bullet"), (changes, gun.CanDoSkill(), gun.GetAttackSkill(), gun.GetAnimationPostfix()));

        // This enters a second match, so the gun above belongs to a scene that is gone.
        var dryer = Enter<WeaponCharge>(311);
        Receive<MsgWeaponEnegy>(new WeaponEnegyMsg { WeaponId = dryer.myEntity!.Id, Enegy = 60 });
        // The message alone starts the cooldown. No further message arrives, so the client itself
        // must recharge the dryer within the next second.
        Assert.True(dryer.IsInCd());
        Run(1);
        Assert.False(dryer.IsInCd());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_player_who_joins_late_sees_empty_and_damaged_weapons()
    {
        // The bullets are set on the entity before its display exists. No message announces the
        // change, so the animator has to find its state from the entity.
        var bow = Enter<WeaponGun>(306, static bow => ((WeaponWithBulletEntity)bow).Bullet = 0);
        Run(1);
        Assert.Equal("empty", bow.Obj.FindInChildren<Animator>()!.GetCurrentState().Name);
        Enter<WeaponCover>(310, static box => box.Health = 2000);
        Assert.Contains(Scenes.All(), static obj => obj.Name.StartsWith("BatteredBadly"));
        // An instance is named after its template with a suffix in parentheses. The parenthesis in
        // the search keeps "Battered(Clone)" apart from "BatteredBadly(Clone)", which also starts
        // with "Battered". Only the effect of the worse stage may be there.
        Assert.DoesNotContain(Scenes.All(), static obj => obj.Name.StartsWith("Battered(") || obj.Name == "Battered");
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_shield_repairs_itself_and_is_restored_when_it_breaks()
    {
        var lid = Enter<WeaponShield>(309);
        Assert.Equal(40, lid.GetShieldQuality());
        SetQuality(10);
        Run(2);
        // The shield gains a little less than 6 points a second: from 10 it reaches 21 to 22 after
        // two seconds.
        Assert.InRange(lid.GetShieldQuality(), 21, 22);
        // A break with a cooldown of one second fills the shield to its full 40 at once, but it
        // counts as cooling down until that second has passed.
        SetQuality(0, cd: 1);
        Assert.Equal((40, true), (lid.GetShieldQuality(), lid.IsInCd()));
        Run(1.1);
        Assert.False(lid.IsInCd());

        // Without a broken effect the quality stays at 0 instead of jumping to 40. It then grows
        // at the usual rate, to 11 or 12 after two seconds.
        lid.BrokenEffect = null;
        SetQuality(0);
        Assert.Equal(0, lid.GetShieldQuality());
        Run(2);
        Assert.InRange(lid.GetShieldQuality(), 11, 12);

        void SetQuality(int quality, float cd = 0) =>
            Receive<MsgBreakShield>(new BreakShieldMsg { WeaponId = lid.myEntity!.Id, Quality = quality, CD = cd });
    }

    /// <summary>
    /// The order is the point here: the flash starts on the damaged look, the repair happens during
    /// the flash, and the flash ends last. If ending it put back the colour that it found at its
    /// start, the whole shield would look damaged.
    /// </summary>
    [Fact]
    public void A_shield_repaired_while_it_flashes_looks_whole_afterwards()
    {
        var lid = (WeaponShield)Hold(309);
        var look = lid.ShieldQualityStateRenderer!;
        lid.SetShieldQuality(5);
        Run(Frame);
        var flash = FlashObject.Create(look);
        lid.SetShieldQuality(lid.GetMaxShieldQuality());
        ShaderEffect.Destroy(flash);
        Run(Frame);
        Assert.Equal(Colour.White, look.Material!.GetColour("_TintColor"));
    }

    [Fact]
    public void A_breakable_weapon_plays_each_stage_of_damage_once()
    {
        var crate = Enter<WeaponBreakable>(327);
        // The ranges are percentages of full health. The expected effects fit a full health of
        // 10000: 9000 is 90 percent and above the first limit, so nothing plays. 4000 and 3000 are
        // 40 and 30 percent, both between 50 and 20, so they belong to stage b.
        crate.myQualityRange = [80, 50, 20];
        crate.myHPStatusTriggers = [Effect("a"), Effect("b"), Effect("c")];
        crate.SetHp(9000);
        Assert.Empty(RunningEffects());
        // This drop skips stage a, whose effect must not be played on the way.
        crate.SetHp(4000);
        Run(2 * Frame);
        Assert.Equal("b(Clone)", Assert.Single(RunningEffects()).Name);
        // The health falls further within the same stage, so a second copy of the effect must not
        // appear.
        crate.SetHp(3000);
        Run(2 * Frame);
        Assert.Equal("b(Clone)", Assert.Single(RunningEffects()).Name);
        crate.DoRemove(immediate: true);
        Run(2 * Frame);
        Assert.Empty(RunningEffects());

        // Only copies carry the suffix "(Clone)", so the templates made by Effect are not counted.
        SceneObject[] RunningEffects() => [.. Scenes.Roots.Where(root => root.Name is "a(Clone)" or "b(Clone)" or "c(Clone)")];

        static SceneObject Effect(string name)
        {
            // The template is inactive, so that it does not run itself and only serves to be
            // copied.
            var effect = new SceneObject(name) { Active = false };
            effect.Add<TriggerInfo>();
            return effect;
        }
    }

    /// <summary>Enters a match in which the player's toy holds a weapon.</summary>
    Weapon Hold(int classId = 301)
    {
        // The enemy stands three units away along X, where the test of the thrown weapon needs a
        // target. It becomes Toy(1), since the player's toy is the first in the list.
        var enemy = new SampleMatch.Toy { ClassId = 110, Faction = 1, Pos = new(3, 0, 0) };
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Weapon = classId }, enemy] }, 0.1);
        return Me.myEquipAgent.myWeapon!;
    }

    [Fact]
    public void A_held_weapon_hides_with_its_toy_and_then_lies_where_the_server_says()
    {
        var pan = Hold();
        Assert.Equal((Me, true), (pan.myOwner, pan.Visible));
        Assert.Equal(("Weapon_R", "one"), (pan.Obj.Parent!.Name, Me.myAnimationController.myWeaponPostfix));
        Me.SetVisible(false, VisibleFlag.HIDE);
        Assert.False(pan.Visible);
        // Refreshing runs the current actions again. The armed action must not make the weapon
        // visible while its toy is hidden.
        pan.myActionAgent.RefreshActions();
        Assert.False(pan.Visible);

        var (position, rotation) = (new Vector3(2, 0.1f, -1), Space.Rotation(0, 90, 0));
        // The current action is the one that holds the weapon. Ending it by its cookie, with a
        // position and a rotation, lays the weapon down there.
        EndAt(pan, pan.myActionAgent.myCurrentActionList[0].myCookie, position, rotation);
        Run(2 * Frame);
        // The toy is still hidden, but the weapon has no owner any more and must show itself
        // again.
        Assert.Equal((position, null, true), (pan.Obj.Position, pan.myOwner, pan.Visible));
        // The toy's side has to be cleared too: no weapon in the equipment, -1 in the entity and
        // an empty animation postfix. Otherwise it would go on moving as if armed.
        Assert.Equal((null, -1, ""), (Me.myEquipAgent.myWeapon, Me.myCharacterEntity!.Weapon, Me.myAnimationController.myWeaponPostfix));
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_aimed_bow_hides_and_shows_with_its_toy()
    {
        var bow = Hold(306);
        Do(bow, new WeaponAimActionEntity { CharacterId = Me.myEntity!.Id });
        // While it is aimed, the bow hangs on no parent. It cannot inherit the visibility of the
        // toy, which has to be passed on to it.
        Assert.Equal((null, true), (bow.Obj.Parent, bow.Visible));
        // The loop ends with a hidden toy on purpose: the bow then returns to the hand and must
        // stay hidden until the toy appears.
        foreach (var isSeen in new[] { false, true, false })
        {
            Me.SetVisible(isSeen, VisibleFlag.HIDE);
            Assert.Equal(isSeen, bow.Visible);
        }
        bow.myActionAgent.EndActionByType(MyActionType.WeaponAim, true);
        Assert.Equal(("Weapon_R", false), (bow.Obj.Parent!.Name, bow.Visible));
        Me.SetVisible(true, VisibleFlag.HIDE);
        Assert.True(bow.Visible);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_toy_still_aims_when_the_effect_of_drawing_the_bow_has_ended()
    {
        var bow = Hold(306);
        // The effect starts before the aim action and ends during it. Its end must not take the
        // toy out of the aiming animation.
        var drawing = TriggerManager.Play(33060, Me.Obj);
        Run(0.3);
        Do(Me, new AimActionEntity { WeaponId = bow.myEntity!.Id });
        TriggerManager.EndTrigger(drawing);
        Run(0.5);
        Assert.Equal("aim_gun", Me.myAnimationController.myAnimator.GetCurrentState().Name);
        // Ending the aim shows that the animation was held by the action and is not stuck.
        Me.myActionAgent.EndActionByType(MyActionType.Aim, true);
        Run(0.5);
        Assert.Equal("idle_gun", Me.myAnimationController.myAnimator.GetCurrentState().Name);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dancing_toy_that_attacks_stops_dancing_and_takes_out_its_weapon()
    {
        var pan = Hold(301);
        Receive<MsgExtraAnimation>(new ExtraAnimationMsg { CharacterId = Me.myEntity!.Id, AnimationId = 1102 });
        Run(0.5);
        Assert.False(pan.Visible);
        // The attack must show the weapon in the same moment, so the check comes before any time
        // passes. The animation has half a second to change back.
        Do(Me, MyActionType.MovableSkill);
        Assert.True(pan.Visible);
        Run(0.5);
        Assert.Equal((true, "idle_one"), (pan.Visible, Me.myAnimationController.myAnimator.GetCurrentState().Name));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Winners_put_their_weapon_away_if_their_hands_hold_something_else()
    {
        // Numbers of the poses. The flag beside each in the loop says whether the pan stays in
        // view: only the jump leaves it in the hand.
        const int jump = 6000, drum = 6002, confetti = 6005;
        var pan = Hold(301);
        foreach (var (pose, holdsPan) in new[] { (jump, true), (drum, false), (confetti, false) })
        {
            var effect = CompleteActionManager.Instance.PlayCompleteAction(Me.Obj, pose);
            Run(0.2);
            Assert.Equal(holdsPan, pan.Visible);
            TriggerManager.EndTrigger(effect);
        }
        Assert.Empty(Errors);
    }

    /// <summary>The server may end only one of two linked actions.</summary>
    [Fact]
    public void When_a_toy_stops_aiming_hiding_or_holding_the_linked_action_of_the_weapon_ends_too()
    {
        var bow = Hold(306);
        var (toy, weapon) = (Me.myEntity!.Id, bow.myEntity!.Id);
        Check(new AimActionEntity { WeaponId = weapon }, new WeaponAimActionEntity { CharacterId = toy });
        // The end of the aim has to bring the bow back to the hand, not just end the action.
        Assert.Equal("Weapon_R", bow.Obj.Parent!.Name);
        Check(new CoveredActionEntity { WeaponId = weapon }, new WeaponCoverActionEntity { CharacterId = toy });
        Check(new SpareWeaponActionEntity { WeaponId = weapon }, new WeaponSparedActionEntity { CharacterId = toy });
        // Once spared, the bow belongs to nobody and is visible without a parent.
        Assert.Equal((null, null, true), (bow.Obj.Parent, bow.myOwner, bow.Visible));
        Assert.Empty(Errors);

        // Starts the weapon's action and the toy's action, then ends only the toy's by its cookie.
        // The weapon's action must have ended in the same call, as no time passes before the
        // check.
        void Check(ActionEntity holding, ActionEntity held)
        {
            Do(bow, held);
            Do(Me, holding);
            Me.myActionAgent.EndActionByCookie(holding.Cookie);
            Assert.False(bow.myActionAgent.HasCookiePlaying(held.Cookie));
        }
    }

    /// <summary>
    /// The weapon leaves the hand in two ways: its armed action is ended by the server, or another
    /// action replaces it. Both must stop the hum, and taking the weapon again must start it anew.
    /// </summary>
    [Theory]
    [InlineData(308, true)]
    [InlineData(311, true)]
    [InlineData(311, false)]
    public void A_humming_weapon_is_silent_as_soon_as_it_has_left_the_hand(int weapon, bool isLaidDown)
    {
        var held = Hold(weapon);
        Assert.True(IsHumming);
        if (isLaidDown) EndAt(held, held.myActionAgent.myCurrentActionList[0].myCookie, Vector3.Zero);
        else Do(held, new WeaponSparedActionEntity { CharacterId = Me.myEntity!.Id });
        Run(2 * Frame);
        Assert.False(IsHumming);
        Do(held, new WeaponArmedActionEntity { CharacterId = Me.myEntity!.Id });
        Run(2 * Frame);
        Assert.True(IsHumming);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The property pattern does not match null, so this is false when there is no such object or
    /// no sound on it, and also when the sound has stopped or does not loop.
    /// </summary>
    static bool IsHumming => Scenes.Find("Held(Clone)")?.Get<AudioSource>() is { Loop: true, IsPlaying: true };

    /// <summary>Other sounds that begin too far away are never played.</summary>
    [Theory]
    [InlineData(308)]
    [InlineData(311)]
    public void A_weapon_taken_out_of_earshot_hums_when_its_holder_comes_near(int weapon)
    {
        // The two toys start 24 units apart, beyond earshot, and the holder is then set one unit
        // beside the player. The hum must be heard although it began out of range.
        var enemy = new SampleMatch.Toy { ClassId = 110, Faction = 1, Pos = new(12, 0, 0), Weapon = weapon };
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Pos = new(-12, 0, 0) }, enemy] }, 0.5);
        Toy(1).SetPosition(Me.Obj.Position + Vector3.UnitX);
        Run(0.1);
        Assert.True(IsHumming);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The weapon flies at 10 units a second, up to 7 units. A hit by its own skill 77, dated 300
    /// milliseconds after the start, stops it at 10 * 0.3 = 3. A hit by skill 78 belongs to another
    /// attack and is ignored, and a penetrating weapon flies on, so both of these reach 7.
    /// </summary>
    [Theory]
    [InlineData(77, false, 3)]
    [InlineData(78, false, 7)]
    [InlineData(77, true, 7)]
    public void A_thrown_weapon_stops_at_its_own_first_hit_or_at_its_full_range(int hitBy, bool penetrates, float length)
    {
        var pan = Hold();
        // Times are in milliseconds. The start lies 100 in the past, as if the message had been
        // under way that long, so the weapon must begin 10 * 0.1 = 1 unit along its path.
        var start = TimeManager.Instance.GetTime() - 100;
        var fly = Stamp(new WeaponFlyActionEntity
        {
            SourceEntityId = Me.myEntity!.Id, SkillId = 77, StartPos = new(0, 0.6f, 0), StartRot = Quaternion.Identity, Scale = 1,
            Rot = Space.Rotation(0, 90, 0), Speed = 10, Dist = 7, Penetrate = penetrates,
        });
        // Set after Stamp, which gives the action a start time of its own.
        fly.StartTime = start;
        pan.myActionAgent.DoAction(fly);
        // It has been in the air for a tenth of a second.
        Assert.Equal(1, pan.Obj.Position.X, 0.1f);
        Run(0.3);
        // By now the weapon has flown for about 0.4 seconds and is near 4, past the place of the
        // hit. It has to go by the time of the hit and end up at 3.
        Game.FireHit(Me.myEntity.Id, Toy(1).myEntity!.Id, hitBy, 0, 0, default, default, 0, [], start + 300);
        Run(1);
        // Until the server says where the weapon lies, it is on the ground in front of the target.
        Assert.Equal(length, Vector3.Distance(Vector3.Zero, pan.Obj.Position with { Y = 0 }), 0.5f);
        Assert.True(pan.Obj.Position.Y < 0.3f && pan.myActionAgent.IsCurrentActionType(MyActionType.WeaponFly));
        // That message may be late. The client stops waiting only when the server has told it a later time.
        Run(1.2);
        Assert.False(pan.myActionAgent.IsCurrentIdle);
        // Only this report of the server's time lets the fly action run out. The wait of 1.2
        // seconds before it was not enough.
        TimeManager.Instance.HandleServerTime(TimeManager.Instance.GetTime(), reset: false);
        Run(2 * Frame);
        Assert.True(pan.myActionAgent.IsCurrentIdle);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_launched_part_returns_to_its_weapon_and_never_stays_behind()
    {
        var hand = new Vector3(0, 0.6f, 0);
        var fist = Hold(307);
        var part = fist.myFlyPart!;
        // Parent and local scale are noted while the part sits on the weapon, as both must be the
        // same after each return.
        var (home, size) = (part.Parent, part.LocalScale);
        // The toy's hand may be squashed while the part flies.
        fist.Obj.LocalScale = new(1, 0.7f, 1.2f);
        Send();
        Run(1);
        // With no rotation the part flies along Z. In one second it could cover 10 units, but its
        // length ends it at 3, where it waits without a parent.
        Assert.Equal((null, new(0, 0.6f, 3)), (part.Parent, part.Position));
        // The way back is 3 units at speed 10, so 0.3 seconds after a delay of 0.5. At 0.45 the
        // part has not moved, and at 0.95 it must be home.
        Do(fist, new WeaponPartBackActionEntity { StartPos = part.Position, TargetPos = hand, Speed = 10, StartDelay = 0.5f });
        Run(0.45);
        Assert.Equal(new(0, 0.6f, 3), part.Position);
        // The way back takes as long as the server says, wherever the weapon has gone.
        Me.SetPosition(new(-2, 0, 0));
        Run(0.5);
        Assert.Equal((home, size), (part.Parent, part.LocalScale));

        // The weapon may be thrown or removed while its part sticks to a toy.
        Stick();
        Do(fist, new WeaponFlyActionEntity { Rot = Quaternion.Identity, Speed = 10, Dist = 1 });
        // No time passes in between: throwing the weapon has to fetch the part at once.
        Assert.Equal(home, part.Parent);
        Do(fist, new WeaponArmedActionEntity { CharacterId = Me.myEntity!.Id });
        // Ending the stay without a return leaves the part loose in the scene, outside the
        // weapon's hierarchy. Removing the weapon must therefore destroy the part explicitly.
        fist.myActionAgent.EndActionByCookie(Stick().Cookie);
        Assert.Null(part.Parent);
        fist.DoRemove(immediate: true);
        Run(2 * Frame);
        Assert.False(part.IsAlive());
        Assert.Empty(Errors);

        void Send() => Do(fist, new WeaponPartFlyActionEntity { StartPos = hand, Rot = Quaternion.Identity, Speed = 10, MaxLength = 3 });

        // Launches the part and lets it stick to the player's toy. The stay action is returned so
        // that the caller can end it by its cookie.
        ActionEntity Stick()
        {
            Send();
            return Do(fist, new WeaponPartStayActionEntity { CureCharacterId = Me.myEntity!.Id });
        }
    }

    [Fact]
    public void A_bubble_grows_accelerates_and_takes_a_toy_along()
    {
        var bubble = Enter<Bubble>(600);
        Do(bubble, new BubbleScaleActionEntity
        {
            SourceId = Me.myEntity!.Id, Offset = new(0, 0.6f, 1), StartScale = 2, FromScale = 0.2f, ToScale = 1, Time = 0.5f,
        });
        Run(0.25);
        // Halfway through the half second the factor is 0.2 + 0.8 / 2 = 0.6, which gives 1.2 with
        // the start scale of 2.
        Assert.Equal(1.2f, bubble.Obj.LocalScale.X, 0.1f);
        Run(0.3);
        // At full size the offset is scaled as well: (0, 0.6, 1) times 2 is (0, 1.2, 2).
        Assert.Equal((2, new(0, 1.2f, 2)), (bubble.Obj.LocalScale.X, bubble.Obj.Position));
        var film = bubble.Obj.Find("Look/Film")!;
        Assert.Equal(1, film.LocalScale.Y);

        var fly = Stamp(new BubbleFlyActionEntity
        {
            Rot = Quaternion.Identity, Speed = 2, Acceleration = 4, AccelerateTime = 1, Dist = 20,
        });
        // Moved back by one second, the flight has already covered 2 * 1 + 4 * 1 / 2 = 4 units.
        // The acceleration is then over and the speed is 6, so another second leads to 10.
        fly.StartTime -= 1000;
        bubble.myActionAgent.DoAction(fly);
        Assert.Equal(4, bubble.Obj.Position.Z, 0.05f);
        Run(1);
        Assert.Equal(10, bubble.Obj.Position.Z, 0.2f);
        // The film had a scale of 1 at rest and has to be deformed in flight.
        Assert.NotEqual(1, film.LocalScale.Y);

        Do(Me, new CoveredByBubbleActionEntity { BubbleId = bubble.myEntity!.Id, Time = 5 });
        Run(0.5);
        // Bubble and toy must be together on the ground plane. The bubble's height is left out.
        Assert.Equal(0, Vector3.Distance(bubble.Obj.Position with { Y = 0 }, Me.Obj.Position), 0.2f);
        Assert.Empty(Errors);
    }
}
