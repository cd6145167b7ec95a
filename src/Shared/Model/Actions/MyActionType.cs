/*
 * Gives each kind of action the number that the action classes pass to their base constructors.
 * Explicit values start separate blocks, for example 30 for skills, 200 for weapons and 400 for
 * bubbles, and the names between them count up by one.
 */
namespace Common;

/// <summary>Everything that an entity can do or undergo. The exclusion tables define which types can run at the same time.</summary>
public enum MyActionType
{
    /// <summary>
    /// A name inserted in the middle of a block shifts the numbers after it, up to the next
    /// explicit value. Idle is 0 and Roll is 13, so this first block can grow to 29 before it meets
    /// Skill.
    /// </summary>
    Idle, Move, Throw, CatchWeapon, CatchCharacter, ArmWeapon, SpareWeapon, TouchItem, CatchCharacterByWeapon,
    WearAccessory, Slide, SkillMove, SkillFloatMove, Roll, Skill = 30, MovableSkill, ParalSkill, SkillEnd, ForceSkill,
    TurnSkill, MovableSkillEnd, FloatSkill, ForceMovableSkill, Intonate, PickSkill, Die = 50, Damage, Cure, Knockback,
    Float, Knockdown, KnockFly, Stun, Restriction, SuperArmor, Invincible, NeverStun, Status, Freeze, Catched,
    NeverCatched, Offline, Fall, Covered, Poison, Aim, Shield, GrassHide, AppearAnimation, Disable, Scale, Turn,
    Transfer, DamageValue, Hide, SpecialWeapon, Pick, SwitchWeapon, TurnOnly, DieSkill, Latiao, ThrowAutoAim, Reborn,
    FakeDieStart, FakeDie, DisposeC4, PlaceC4, CoveredByBubble, StepFreeze, GameEnd, KnockbackParal, Flat,
    OwnerMoveByWeaponPart, Drifting, StepStatus, HitLinked, OnSky, AffectByGridTerrain, AdditionStatus, InWater,
    TouchMine, ExtraAnimation, Relive, SyringePropLevel, AdditionProp, InDeepWater, Dance, OnIce, RestrictTurn,
    EternalLife, WeaponCharge, FreezeSpeed, Bloodlust, Backswing, WeaponArmed = 200, WeaponSpared, WeaponFly,
    WeaponCover, WeaponAim, WeaponSyringeFull, WeaponPartFly, WeaponPartBack, WeaponSpawn, WeaponCannotArm,
    WeaponAppearAnimation, WeaponPartFixed, WeaponPartStay, AccessoryWeared = 300, BubbleCover = 400, BubbleFly,
    BubbleIceRoll, BubbleNormal, BubbleScale, MatterRegionSkill = 500, EntityInBag = 550, ItemMove
}
