using System.Numerics;
using System.Runtime.CompilerServices;
using Base;
using Common;

namespace Server;

/// <summary>Taking, throwing and laying down: weapons, and toys that see stars.</summary>
sealed class HoldingSystem
{
    /// <summary>
    /// Whoever has just hit can't change his weapon for so long, or two in turn would hit more often than the better one.
    /// </summary>
    const float SwitchDelaySeconds = 0.5f;

    readonly Match match;
    readonly Dictionary<WeaponEntity, long> droppedAt = [];
    readonly ConditionalWeakTable<WeaponEntity, WeaponUse> uses = [];

    public HoldingSystem(Match match)
    {
        this.match = match;
        match.Actions.Ended += (entity, action, _) =>
        {
            // It may end because something else begins, which comes first.
            if (action is CatchedActionEntity) match.Scheduler.Post(() => OnToyReleased((CharacterEntity)entity));
            // What a pump has sipped is spilt as soon as nobody holds it.
            if (action is WeaponArmedActionEntity) match.Actions.StopAll((WeaponEntity)entity, MyActionType.WeaponSyringeFull);
        };
    }

    public WeaponEntity? HeldWeapon(CharacterEntity toy) => match.Game.Find<WeaponEntity>(toy.Weapon);

    /// <summary>What the button of a weapon does.</summary>
    public WeaponUse UseOf(WeaponEntity weapon) => uses.GetValue(weapon, _ => WeaponUse.For(match, weapon));

    /// <summary>Whoever runs over a weapon with free hands takes it, and puts a second one away.</summary>
    public void Step()
    {
        var takers = match.Game.GetEntities<CharacterEntity>().Where(toy => HasFreeHands(toy) || HasSpareSlot(toy)).ToList();
        foreach (var toy in takers) PickUpNearest(toy, weapon => IsInPickUpRange(toy, weapon));
    }

    static bool IsInPickUpRange(CharacterEntity toy, WeaponEntity weapon, float reach = 1) =>
        CollisionMath.Overlaps(toy.CharacterInfo.PhyPickItemInfo, toy.Pos, toy.Rot, reach * Formula.PICK_RANGE_SCALE(toy.PropDict), weapon.Pos, 0);

    /// <summary>Gives a toy the nearest weapon, if it may take that.</summary>
    public bool PickUpNearest(CharacterEntity toy, Func<WeaponEntity, bool> isNear)
    {
        var nearest = match.Game.GetEntities<WeaponEntity>()
            .Where(weapon => weapon.WeaponInfo.CanPick && IsAvailable(weapon) && isNear(weapon))
            .MinBy(weapon => weapon.DistanceTo(toy));
        if (nearest == null || !match.Rules.MayTake(toy, nearest)) return false;
        return toy.Weapon > 0 ? EquipAsSpare(toy, nearest) : Equip(toy, nearest);
    }

    /// <summary>Puts a weapon into a toy's hand.</summary>
    public bool Equip(CharacterEntity toy, WeaponEntity weapon) => match.Actions.StartAll(
        (weapon, new WeaponArmedActionEntity { CharacterId = toy.Id }), (toy, new ArmWeaponActionEntity { WeaponId = weapon.Id }));

    /// <summary>Makes a weapon and puts it into a toy's hand.</summary>
    public void EquipNew(CharacterEntity toy, int weaponClass)
    {
        if (EntityFactory.Create(match.Game, weaponClass, toy.Pos, toy.Rot) is not WeaponEntity weapon) return;
        match.Add(weapon);
        Equip(toy, weapon);
    }

    bool EquipAsSpare(CharacterEntity toy, WeaponEntity weapon) => match.Actions.StartAll(
        (weapon, new WeaponSparedActionEntity { CharacterId = toy.Id }), (toy, new SpareWeaponActionEntity { WeaponId = weapon.Id }));

    /// <summary>Changes the weapon in the hand for the one put away. One of the places may be empty.</summary>
    public int Switch(CharacterEntity toy)
    {
        var held = HeldWeapon(toy);
        var spare = match.Game.Find<WeaponEntity>(toy.SpareWeapon);
        if (held == null && spare == null) return ErrCode.WEAPON_NOT_EXIST;
        if (held != null && IsInUse(held)) return ErrCode.SKILL_CD;
        if (!MatchActions.CanStart(toy, MyActionType.SwitchWeapon)) return ErrCode.ACTION_DISCARD;

        // Both weapons come first: the end of the old place ends what their holder does with them.
        List<(ActingEntity Entity, ActionEntity Action)> deeds = [];
        if (held != null) deeds.Add((held, new WeaponSparedActionEntity { CharacterId = toy.Id }));
        if (spare != null)
        {
            deeds.Add((spare, new WeaponArmedActionEntity { CharacterId = toy.Id }));
            deeds.Add((toy, new ArmWeaponActionEntity { WeaponId = spare.Id }));
        }
        if (held != null) deeds.Add((toy, new SpareWeaponActionEntity { WeaponId = held.Id }));
        if (!match.Actions.TryBegin([.. deeds])) return ErrCode.ACTION_DISCARD;
        match.Broadcast(MsgType.GAME_SWITCH_WEAPON, new SwitchWeaponMsg
        {
            CharacterId = toy.Id,
            EntityIdList = [.. deeds.Select(deed => deed.Entity.Id)],
            ActionList = [.. deeds.Select(deed => deed.Action)],
        });
        return 0;
    }

    /// <summary>Whether a weapon does something, or did so a moment ago.</summary>
    bool IsInUse(WeaponEntity weapon) =>
        match.Skills.Find(weapon) != null || weapon.IsInCd && match.Scheduler.SecondsSince(weapon.LastSkillTime) < SwitchDelaySeconds;

    /// <summary>Lets a weapon fly to a toy's feet.</summary>
    public void PullWeapon(CharacterEntity toy, WeaponEntity weapon)
    {
        const float Speed = 12, Near = 0.3f;
        var way = toy.Pos - weapon.Pos;
        var dir = Space.Normal(way);
        var length = MathF.Max(0, way.Length() - Near);
        var flight = new WeaponFlyActionEntity
        {
            StartPos = weapon.Pos, StartRot = Quaternion.Identity, Scale = weapon.Scale,
            Rot = Space.LookAlong(dir), Dist = length, Speed = Speed,
        };
        if (!match.Actions.Start(weapon, flight)) return;
        var place = weapon.Pos + dir * length;
        match.Scheduler.After(length / Speed, "a weapon that is fetched", () =>
        {
            if (weapon.IsRunning(flight)) match.Actions.Stop(weapon, flight, PlaceOnGround(weapon, flight, place));
        });
    }

    /// <summary>Tells how a weapon comes to lie on the floor. What nobody takes for a while vanishes.</summary>
    /// <param name="place">None for where its holder is.</param>
    public PosActionEndInfo PlaceOnGround(WeaponEntity weapon, ActionEntity action, Vector3? place = null, Quaternion? look = null)
    {
        var info = weapon.WeaponInfo;
        var holder = match.Game.GetEntity(action.Holder?.Id ?? 0) ?? weapon;
        var below = (place ?? holder.Pos) with { Y = match.Game.Info.GroundHeight };
        // The record says where it lies; clients show exactly what they are told here.
        (weapon.Pos, weapon.Rot) = (match.Terrain.NearestGround(below), look ?? holder.Rot);
        var since = match.Scheduler.Now;
        droppedAt[weapon] = since;
        match.Scheduler.After(info.DestroyTime, "a weapon that nobody takes", () =>
        {
            if (match.Game.HasEntity(weapon.Id) && droppedAt[weapon] == since && weapon.IsRunning(MyActionType.Idle)) match.Remove(weapon);
        });
        return new PosActionEndInfo
        {
            Cookie = action.Cookie,
            Pos = weapon.Pos + Space.Rotate(weapon.Rot, info.GroundOffset) * weapon.Scale,
            Rot = Space.NormalizeOrIdentity(weapon.Rot) * Space.Rotation(info.GroundRotation),
        };
    }

    /// <summary>Throws what a toy holds, or else lifts the toy before it, or else dives for a weapon.</summary>
    public int Throw(CharacterEntity toy, Quaternion look)
    {
        if (HeldWeapon(toy) is { } weapon) return match.Skills.Throw(toy, weapon.WeaponInfo.ThrowInfo?.SkillId ?? 0, look, weapon);
        if (FindCarriedToy(toy) is { Entity: CharacterEntity carried }) return Throw(toy, carried, look);

        var dizzy = match.Game.GetEntities<CharacterEntity>().FirstOrDefault(other => CanLift(toy, other));
        if (dizzy != null) return Lift(toy, dizzy) != null ? 0 : ErrCode.ACTION_DISCARD;

        var dive = toy.CharacterInfo.RollPickSkill;
        return dive > 0 ? match.Skills.Start(toy, dive, look) : ErrCode.CHARACTER_SKILL_NOT_EXISTS;
    }

    /// <summary>The toy that another one carries about, and what it does there.</summary>
    (ActingEntity Entity, ActionEntity Action)? FindCarriedToy(CharacterEntity toy) =>
        toy.ActionHandler!.Find<CatchCharacterActionEntity>()?.Held?.Resolve(match.Game);

    /// <summary>Only who sees stars can be lifted, and stars end carrying: so carried toys form no chains.</summary>
    bool CanLift(CharacterEntity toy, CharacterEntity other)
    {
        if (other == toy || !toy.CharacterInfo.CanPickCharacter || !HasFreeHands(toy)) return false;
        return other.IsRunning(MyActionType.Stun) && toy.Reaches(toy.CharacterInfo.PhyPickCharacterInfo, other);
    }

    /// <param name="answered">Who learns of it by the answer to his request.</param>
    /// <returns>None when what one of the two does forbids it.</returns>
    CatchCharacterResponse? Lift(CharacterEntity toy, CharacterEntity other, MatchPlayer? answered = null)
    {
        var holds = new CatchCharacterActionEntity
        {
            Cookie = match.Actions.NewCookie(), CatchedCharacterId = other.Id, Time = toy.CharacterInfo.CatchCharacterTime,
        };
        var held = new CatchedActionEntity { Cookie = match.Actions.NewCookie(), CatchCharacterId = toy.Id, CatchCookie = holds.Cookie };
        holds.CatchedActionCookie = held.Cookie;
        if (!match.Actions.StartAll(answered, (other, held), (toy, holds))) return null;
        return new() { CatchAction = holds, CatchedAction = held };
    }

    /// <summary>A toy that was carried stands on its own feet again, or flies off.</summary>
    void OnToyReleased(CharacterEntity toy)
    {
        if (toy.Health <= 0 || !match.Game.HasEntity(toy.Id)) return;
        // Or stars, lifting and throwing went round for ever.
        match.Statuses.Start(StatusIds.StunImmunity, toy, null);
        // Who is only put down was where his carrier is.
        if (toy.ActionHandler!.Find<LinearFlyActionEntity>() == null) match.Movement.ResolveOverlap(toy);
    }

    // ---- what a player asks for by its name; most of it comes into his hands by itself or by the throw button

    /// <summary>Reaches for a weapon that lies a little farther off.</summary>
    public Reply ReachForWeapon(MatchPlayer player)
    {
        const float Stretched = 1.6f;
        var toy = player.Character!;
        if (!HasFreeHands(toy) && !HasSpareSlot(toy)) return ErrCode.CHARACTER_CANNOT_PICK_WEAPON;
        if (!MatchActions.CanStart(toy, MyActionType.CatchWeapon)) return ErrCode.ACTION_DISCARD;
        if (!PickUpNearest(toy, weapon => IsInPickUpRange(toy, weapon, Stretched))) return ErrCode.NO_PICKABLE_WEAPON;
        var reach = new CatchWeaponActionEntity { Time = toy.CharacterInfo.CatchWeaponTime };
        match.Actions.Start(toy, reach, player);
        return new ActionResponse { Action = reach };
    }

    /// <summary>Puts a weapon away that lies at a toy's feet.</summary>
    public int PickUpAsSpare(CharacterEntity toy, int id)
    {
        if (match.Game.GetEntity(id) is not WeaponEntity { WeaponInfo.CanPick: true } weapon) return ErrCode.WEAPON_NOT_EXIST;
        if (!IsAvailable(weapon)) return ErrCode.WEAPON_HAS_OWNER;
        if (!HasSpareSlot(toy)) return ErrCode.CHARACTER_CANNOT_SPARE_WEAPON;
        var isTaken = IsInPickUpRange(toy, weapon) && match.Rules.MayTake(toy, weapon) && EquipAsSpare(toy, weapon);
        return isTaken ? 0 : ErrCode.WEAPON_CANT_PICK;
    }

    public Reply Lift(MatchPlayer player, int id)
    {
        var toy = player.Character!;
        if (match.Game.GetEntity(id) is not CharacterEntity other) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (!CanLift(toy, other)) return ErrCode.ACTION_DISCARD;
        return Lift(toy, other, player) is { } lifted ? lifted : ErrCode.ACTION_DISCARD;
    }

    public int DropCarriedToy(CharacterEntity toy)
    {
        if (FindCarriedToy(toy) is not { } carried) return ErrCode.NOT_CATCH_HOLD;
        match.Actions.Stop(carried.Entity, carried.Action);
        return 0;
    }

    int Throw(CharacterEntity toy, CharacterEntity carried, Quaternion look)
    {
        var info = toy.CharacterInfo;
        var from = toy.Pos;
        var farthest = match.Movement.Sweep(carried, from, Space.ToDirection(look), info.ThrowCharacterLength);
        var to = match.Movement.FindFreePos(carried, farthest);
        var flight = new LinearFlyActionEntity
        {
            Pos = from, Rot = from == to ? look : Space.LookAlong(to - from), Length = Vector3.Distance(from, to),
            Speed = info.ThrowCharacterSpeed, RotSpeed = info.ThrowCharacterRotSpeed,
        };
        // A shield may forbid it; then he is only put down.
        if (!match.Actions.Start(carried, flight))
        {
            match.Actions.StopAll(carried, MyActionType.Catched);
            return ErrCode.ACTION_DISCARD;
        }
        match.Movement.MoveAlong(carried, flight, new ForcedPath(from, to, flight.GetDuration(carried)));
        match.Actions.Start(toy, new ThrowCharacterActionEntity { Time = info.CatchWeaponTime, Rot = look });
        match.Skills.Spawn(info.ThrowCharacterSkillId, from, look, toy, assistant: carried.Id);
        return 0;
    }

    bool HasFreeHands(CharacterEntity toy)
    {
        if (toy is not { Weapon: < 1, Health: > 0, IsParticipant: true } || match.Rules.IsAway(toy)) return false;
        return !toy.IsRunning(MyActionType.CatchCharacter) && !toy.IsRunning(MyActionType.Catched);
    }

    /// <summary>Only who has the button for it puts a second weapon away.</summary>
    public bool HasSpareSlot(CharacterEntity toy)
    {
        if (toy is not { Weapon: > 0, SpareWeapon: < 1, Health: > 0, CharacterInfo.CanSpareWeapon: true }) return false;
        if (match.Seats.FindPlayer(toy) is not { Info.IsLimitSwitch: false } || match.Rules.IsAway(toy)) return false;
        return !toy.IsRunning(MyActionType.Catched);
    }

    public static bool IsAvailable(WeaponEntity weapon) =>
        weapon.IsRunning(MyActionType.Idle) || weapon.IsRunning(MyActionType.WeaponSpawn);
}
