#:project ../src/Shared/Shared.csproj
// Writes the tables of what stops what: dotnet run tools/mutex.cs
//
// One rule for the player: what happens to you beats what you do, and what you do waits for what you are doing.
// New things never pile up into a long helplessness.

using Common;
using static Common.ActionBehaviour;
using static Common.MyActionType;

var folder = Path.Combine(Base.ContentFolder.Path, Const.CONFIG_PATH);
var table = new Table();

// ---- Characters ----

MyActionType[] Types(params MyActionType[] types) => types;

var walk = Types(Move, Slide);
var turn = Types(Turn, TurnOnly, RestrictTurn);
var hands = Types(Throw, CatchWeapon, CatchCharacter, CatchCharacterByWeapon, Pick, PickSkill, SwitchWeapon);
var standingAttack = Types(Skill, ForceSkill, TurnSkill, FloatSkill, Intonate);
var walkingAttack = Types(MovableSkill, ForceMovableSkill, WeaponCharge);
var followThrough = Types(SkillEnd, MovableSkillEnd, Backswing);
var dodge = Types(Roll);
var carried = Types(SkillMove, SkillFloatMove);
var thrown = Types(Knockback, KnockFly, Knockdown, Float, OwnerMoveByWeaponPart, Drifting);
var held = Types(Stun, Freeze, StepFreeze, CoveredByBubble, Catched);
var away = Types(Die, FakeDieStart, FakeDie, Fall, Disable, AppearAnimation, OnSky, GameEnd);
var poses = Types(ExtraAnimation, Dance, PlaceC4, DisposeC4);

// A running action (row) meets a new one (column): I ends the running one, = lets both run, x refuses the new one.
// Follow-through has no column: it only arises when a running attack changes its type.
MyActionType[][] columns = [walk, turn, hands, standingAttack, walkingAttack, dodge, carried, thrown, held, away, poses];
Row(walk,           "I = = I = I I I I I I"); // hands work while feet walk; heavy swings plant the feet
Row(turn,           "= I I I I I = = I I I"); // an attack brings its own direction
Row(hands,          "= x x x x x = = I I x"); // a throw of 0.35 s is never half done, but stars end it
Row(standingAttack, "x x x x x I = I I I x"); // a dodge may save you from your own slow swing
Row(walkingAttack,  "= = x x x I = = I I x"); // a small push doesn't eat the hit: both land, both laugh
Row(followThrough,  "I I I I I I I I I I I"); // the end of a swing gives way to anything; the cooldown sets the rhythm
Row(dodge,          "x x x x x x = x I I x"); // a dodge can't be pushed, only caught
Row(carried,        "x x x x x x I I I I x"); // a leap goes where it was aimed unless somebody hits it
Row(thrown,         "x x x x x x x I = I x"); // the newest push counts; dizzy can start in the air
Row(held,           "x x x x x x x = I I x"); // the newest hold replaces the old one, times never add up
Row(away,           "x x x x x x x x x I x"); // only coming back or the end of the match
Row(poses,          "I I I I I I I I I I I"); // a pose is over as soon as you want something else

void Row(MyActionType[] running, string verdicts)
{
    foreach (var (next, verdict) in columns.Zip(verdicts.Split(' ')))
        table.Set(running, next, verdict switch { "I" => Immediate, "x" => Discard, _ => Paral });
}

// All others run beside everything, but the same type replaces itself: buffs are renewed, never doubled.
foreach (var type in Enum.GetValues<MyActionType>().Except([.. columns.SelectMany(group => group), .. followThrough]))
    table.Set([type], [type], Immediate);

// These come from many sources at once, so each stands for itself.
foreach (var type in Types(Status, WearAccessory, AdditionProp, AdditionStatus, MyActionType.StepStatus, Damage, Cure, DamageValue, TouchItem, TouchMine))
    table.Set([type], [type], Paral);

// Who is knocked out drops everything and takes nothing along.
var buffs = Types(Restriction, SuperArmor, Invincible, NeverStun, Status, NeverCatched, Covered, Poison, Aim, Shield, Scale,
    Hide, SpecialWeapon, Latiao, ThrowAutoAim, Flat, MyActionType.StepStatus, HitLinked, AffectByGridTerrain, AdditionStatus, InWater,
    SyringePropLevel, AdditionProp, InDeepWater, OnIce, EternalLife, FreezeSpeed, Bloodlust);
MyActionType[] carriedAlong = [ArmWeapon, SpareWeapon, WearAccessory, GrassHide, .. buffs];
table.Set(carriedAlong, [Die], Immediate);
table.Set([Die], carriedAlong, Discard);
table.Set([Die, FakeDie], [Relive, Reborn], Immediate);

// Whoever carries somebody does so for seconds, and looks where he walks.
table.Set([CatchCharacter], turn, Paral);

// Protection refuses what it protects from. Being safe or unseen ends with the own first hit.
table.Set([SuperArmor], [.. thrown, Stun, Flat], Discard);
table.Set([Invincible, Shield], [.. thrown, .. held], Discard);
table.Set([NeverStun], [Stun, Freeze], Discard);
table.Set([NeverCatched], [Catched], Discard);
table.Set([Invincible, Hide], [.. hands, .. standingAttack, .. walkingAttack], Immediate);

// Flat, swimming or under a box you can crawl about, but not hit. Who is flattened or falls into the water also stops hitting.
table.Set([Flat, InDeepWater, Covered], [.. hands, .. standingAttack, .. walkingAttack], Discard);
table.Set([.. hands, .. standingAttack, .. walkingAttack, .. followThrough], [Flat, InDeepWater], Immediate);
table.Set([Restriction], [.. walk, .. dodge], Discard);

// A push pops the bubble; who is carried can't be pushed out of the arms, only thrown.
table.Set([CoveredByBubble], thrown, Immediate);
table.Set([Catched], thrown, Discard);
table.Set([Catched], [KnockFly], Immediate);

// The keys that make you walk move the place you aim at, so you stand. Anything else ends the aiming.
table.Set(walk, [Aim], Immediate);
table.Set([Aim], walk, Discard);
table.Set([Aim], [.. hands, .. dodge, .. thrown, .. held, .. away], Immediate);

table.Write(Path.Combine(folder, "state_mutex.csv"), type => type < WeaponArmed || type >= MatterRegionSkill && type != EntityInBag);

// ---- Weapons ----

// Where a weapon is: the newest place ends the others.
var places = Types(WeaponSpawn, WeaponArmed, WeaponSpared, WeaponFly, Fall, EntityInBag);
table.Set(places, places, Immediate);

// What goes on in the hand ends when the weapon leaves it. A part that flies off is in one state at a time.
var parts = Types(WeaponPartFly, WeaponPartBack, WeaponPartFixed, WeaponPartStay);
table.Set(parts, parts, Immediate);
table.Set([WeaponAim, WeaponSyringeFull, .. parts], [WeaponFly, WeaponSpared], Immediate);
table.Set([WeaponCannotArm], [WeaponArmed], Discard);

table.Write(Path.Combine(folder, "state_mutex_weapon.csv"), type => type is >= WeaponArmed and < AccessoryWeared or Fall or EntityInBag);

// ---- Accessories ----

table.Set([AccessoryWeared], [Fall], Immediate);
// Whoever fishes it out of the river has it.
table.Set([Drifting], [AccessoryWeared], Immediate);
table.Write(Path.Combine(folder, "state_mutex_accessory.csv"), type => type is AccessoryWeared or Fall or Drifting);

// ---- Bubbles ----

// A bubble grows, then flies or floats, one after the other. Somebody can be inside as soon as it has grown.
var bubble = Types(BubbleScale, BubbleFly, BubbleNormal);
table.Set(bubble, bubble, Immediate);
table.Set([BubbleScale], [BubbleCover], Immediate);
table.Write(Path.Combine(folder, "state_mutex_bubble.csv"), type => type is >= BubbleCover and < MatterRegionSkill);

/// <summary>Verdicts for pairs of a running and a new action. A later one replaces an earlier one.</summary>
class Table
{
    readonly Dictionary<(MyActionType, MyActionType), ActionBehaviour> verdicts = [];

    public void Set(MyActionType[] running, MyActionType[] next, ActionBehaviour verdict)
    {
        foreach (var a in running)
            foreach (var b in next) verdicts[(a, b)] = verdict;
    }

    /// <summary>Writes the verdicts between types of one kind, leaving out those that both run.</summary>
    public void Write(string file, Func<MyActionType, bool> kind)
    {
        MyActionType[] types = [.. Enum.GetValues<MyActionType>().Where(kind)];
        string Cell(MyActionType a, MyActionType b) =>
            verdicts.TryGetValue((a, b), out var verdict) && verdict != Paral ? $"{verdict}" : "";
        MyActionType[] columns = [.. types.Where(b => types.Any(a => Cell(a, b) != ""))];
        File.WriteAllLines(file,
        [
            "# Written by tools/mutex.cs, where the reasons stand. Rows: running actions. Columns: new ones. Empty: both run.",
            string.Join(',', columns.Select(_ => "string").Prepend("string")),
            string.Join(',', columns.Select(type => $"{type}").Prepend("from")),
            .. types.Where(a => columns.Any(b => Cell(a, b) != "")).Select(a => string.Join(',', columns.Select(b => Cell(a, b)).Prepend($"{a}"))),
        ]);
    }
}
