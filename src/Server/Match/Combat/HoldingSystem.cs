using System.Numerics;
using System.Runtime.CompilerServices;
using Base;
using Common;

namespace Server;

/// <summary>Handles what toys carry: picking up, switching, throwing and dropping weapons, and lifting stunned toys.</summary>
sealed class HoldingSystem
{
    /// <summary>
    /// Time that must pass between an attack and a weapon switch. Without it, two weapons used in turn would hit more often than the better
    /// one alone.
    /// </summary>
    const float SwitchDelaySeconds = 0.5f;

    /// <summary>The radius of a lying weapon, chosen so that toys pick it up as soon as they step on the ring around it.</summary>
    const float LyingWeaponRadius = 0.25f;

    readonly Match match;
    readonly Dictionary<WeaponEntity, long> dropTimes = [];
    readonly ConditionalWeakTable<WeaponEntity, WeaponUse> uses = [];

    public HoldingSystem(Match match)
    {
        this.match = match;
        match.Actions.Ended += (entity, action, _) =>
        {
            // The toy may have been released because another action is starting, so let that start first.
            if (action is CatchedActionEntity) match.Scheduler.Post(() => OnToyReleased((CharacterEntity)entity));
            // A pump loses its contents as soon as it leaves the hand.
            if (action is WeaponArmedActionEntity) match.Actions.StopAll((WeaponEntity)entity, MyActionType.WeaponSyringeFull);
        };
    }

    public WeaponEntity? GetHeldWeapon(CharacterEntity toy) => match.Game.Find<WeaponEntity>(toy.Weapon);

    /// <summary>Returns the object that handles the attack button of a weapon.</summary>
    public WeaponUse GetUse(WeaponEntity weapon) => uses.GetValue(weapon, _ => WeaponUse.For(match, weapon));

    /// <summary>Makes toys pick up the weapons they run over: in the hand if it is free, otherwise as the spare weapon.</summary>
    public void Step()
    {
        var toys = match.Game.GetEntities<CharacterEntity>().Where(toy => HasFreeHands(toy) || HasSpareSlot(toy)).ToList();
        foreach (var toy in toys) PickUpNearest(toy, weapon => IsInPickUpRange(toy, weapon));
    }

    static bool IsInPickUpRange(CharacterEntity toy, WeaponEntity weapon, float rangeScale = 1)
    {
        var scale = rangeScale * Formula.PICK_RANGE_SCALE(toy.PropDict);
        return CollisionMath.Overlaps(toy.CharacterInfo.PhyPickItemInfo, toy.Pos, toy.Rot, scale, weapon.Pos, LyingWeaponRadius);
    }

    /// <summary>Picks up the nearest available weapon, if the mode lets the toy have it.</summary>
    public bool PickUpNearest(CharacterEntity toy, Func<WeaponEntity, bool> isNear)
    {
        var nearest = match.Game.GetEntities<WeaponEntity>()
            .Where(weapon => weapon.WeaponInfo.CanPick && IsAvailable(weapon) && isNear(weapon))
            .MinBy(weapon => weapon.DistanceTo(toy));
        if (nearest == null || !match.Rules.CanPickUp(toy, nearest)) return false;
        return toy.Weapon > 0 ? EquipAsSpare(toy, nearest) : Equip(toy, nearest);
    }

    public bool Equip(CharacterEntity toy, WeaponEntity weapon) => match.Actions.StartAll(
        (weapon, new WeaponArmedActionEntity { CharacterId = toy.Id }), (toy, new ArmWeaponActionEntity { WeaponId = weapon.Id }));

    /// <summary>Creates a weapon and puts it into a toy's hand.</summary>
    public void EquipNew(CharacterEntity toy, int weaponClass)
    {
        if (EntityFactory.Create(match.Game, weaponClass, toy.Pos, toy.Rot) is not WeaponEntity weapon) return;
        match.Add(weapon);
        Equip(toy, weapon);
    }

    bool EquipAsSpare(CharacterEntity toy, WeaponEntity weapon) => match.Actions.StartAll(
        (weapon, new WeaponSparedActionEntity { CharacterId = toy.Id }), (toy, new SpareWeaponActionEntity { WeaponId = weapon.Id }));

    /// <summary>Swaps the held and the spare weapon. One of them may be missing.</summary>
    public int Switch(CharacterEntity toy)
    {
        var held = GetHeldWeapon(toy);
        var spare = match.Game.Find<WeaponEntity>(toy.SpareWeapon);
        if (held == null && spare == null) return ErrCode.WEAPON_NOT_EXIST;
        if (held != null && IsInUse(held)) return ErrCode.SKILL_CD;
        if (!MatchActions.CanStart(toy, MyActionType.SwitchWeapon)) return ErrCode.ACTION_DISCARD;

        // Start the actions of the weapons first, because the end of their old actions also ends the matching actions of the holder.
        List<(ActingEntity Entity, ActionEntity Action)> actions = [];
        if (held != null) actions.Add((held, new WeaponSparedActionEntity { CharacterId = toy.Id }));
        if (spare != null)
        {
            actions.Add((spare, new WeaponArmedActionEntity { CharacterId = toy.Id }));
            actions.Add((toy, new ArmWeaponActionEntity { WeaponId = spare.Id }));
        }
        if (held != null) actions.Add((toy, new SpareWeaponActionEntity { WeaponId = held.Id }));
        if (!match.Actions.TryBegin([.. actions])) return ErrCode.ACTION_DISCARD;
        match.Broadcast(MsgType.GAME_SWITCH_WEAPON, new SwitchWeaponMsg
        {
            CharacterId = toy.Id,
            EntityIdList = [.. actions.Select(pair => pair.Entity.Id)],
            ActionList = [.. actions.Select(pair => pair.Action)],
        });
        return 0;
    }

    /// <summary>Whether a weapon is in use, or was a moment ago.</summary>
    bool IsInUse(WeaponEntity weapon) =>
        match.Skills.Find(weapon) != null || weapon.IsInCd && match.Scheduler.SecondsSince(weapon.LastSkillTime) < SwitchDelaySeconds;

    /// <summary>Makes a weapon fly to a toy's feet.</summary>
    public void PullWeapon(CharacterEntity toy, WeaponEntity weapon)
    {
        const float Speed = 12, StopDistance = 0.3f;
        var offset = toy.Pos - weapon.Pos;
        var dir = Space.NormalizeOrZero(offset);
        var distance = MathF.Max(0, offset.Length() - StopDistance);
        var flight = new WeaponFlyActionEntity
        {
            StartPos = weapon.Pos, StartRot = Quaternion.Identity, Scale = weapon.Scale,
            Rot = Space.LookAlong(dir), Dist = distance, Speed = Speed,
        };
        if (!match.Actions.Start(weapon, flight)) return;
        var end = weapon.Pos + dir * distance;
        match.Scheduler.After(distance / Speed, "landing of a pulled weapon", () =>
        {
            if (weapon.IsRunning(flight)) match.Actions.Stop(weapon, flight, PlaceOnGround(weapon, flight, end));
        });
    }

    /// <summary>
    /// Puts a weapon on the floor and returns what clients need to show it there. It disappears if nobody picks it up for a while.
    /// </summary>
    /// <param name="pos">Null for the position of the holder.</param>
    public PosActionEndInfo PlaceOnGround(WeaponEntity weapon, ActionEntity action, Vector3? pos = null, Quaternion? rot = null)
    {
        var info = weapon.WeaponInfo;
        var holder = match.Game.GetEntity(action.Holder?.Id ?? 0) ?? weapon;
        var target = (pos ?? holder.Pos) with { Y = match.Game.Info.GroundHeight };
        // The entity stores where the weapon lies. The result includes the model's offset from there, because clients don't add it.
        (weapon.Pos, weapon.Rot) = (match.Terrain.FindNearestGround(target), rot ?? holder.Rot);
        var dropTime = match.Scheduler.Now;
        dropTimes[weapon] = dropTime;
        match.Scheduler.After(info.DestroyTime, "removal of a dropped weapon", () =>
        {
            if (match.Game.HasEntity(weapon.Id) && dropTimes[weapon] == dropTime && weapon.IsRunning(MyActionType.Idle))
                match.Remove(weapon);
        });
        return new PosActionEndInfo
        {
            Cookie = action.Cookie,
            Pos = weapon.Pos + Space.Rotate(weapon.Rot, info.GroundOffset) * weapon.Scale,
            Rot = Space.NormalizeOrIdentity(weapon.Rot) * Space.Rotation(info.GroundRotation),
        };
    }

    /// <summary>
    /// Throws the held weapon or the carried toy; otherwise lifts a stunned toy within reach, or else dives for a weapon.
    /// </summary>
    public int Throw(CharacterEntity toy, Quaternion rot)
    {
        if (GetHeldWeapon(toy) is { } weapon) return match.Skills.Throw(toy, weapon.WeaponInfo.ThrowInfo?.SkillId ?? 0, rot, weapon);
        if (FindCarriedToy(toy) is { Entity: CharacterEntity carried }) return Throw(toy, carried, rot);

        var stunned = match.Game.GetEntities<CharacterEntity>().FirstOrDefault(other => CanLift(toy, other));
        if (stunned != null) return Lift(toy, stunned) != null ? 0 : ErrCode.ACTION_DISCARD;

        var dive = toy.CharacterInfo.RollPickSkill;
        return dive > 0 ? match.Skills.Start(toy, dive, rot) : ErrCode.CHARACTER_SKILL_NOT_EXISTS;
    }

    /// <summary>Returns the toy that another toy carries, and its action for being carried; null if there is none.</summary>
    (ActingEntity Entity, ActionEntity Action)? FindCarriedToy(CharacterEntity toy) =>
        toy.ActionHandler!.Find<CatchCharacterActionEntity>()?.Held?.Resolve(match.Game);

    /// <summary>
    /// Whether a toy can lift another. Only stunned toys can be lifted, and a stun ends carrying, so carried toys never form chains.
    /// </summary>
    bool CanLift(CharacterEntity toy, CharacterEntity other)
    {
        if (other == toy || !toy.CharacterInfo.CanPickCharacter || !HasFreeHands(toy)) return false;
        return other.IsRunning(MyActionType.Stun) && toy.Reaches(toy.CharacterInfo.PhyPickCharacterInfo, other);
    }

    /// <param name="requester">The player who sent the request, and gets the actions in the response instead of the broadcast.</param>
    /// <returns>Null if a running action of one of the two toys forbids it.</returns>
    CatchCharacterResponse? Lift(CharacterEntity toy, CharacterEntity other, MatchPlayer? requester = null)
    {
        var carry = new CatchCharacterActionEntity
        {
            Cookie = match.Actions.NewCookie(), CatchedCharacterId = other.Id, Time = toy.CharacterInfo.CatchCharacterTime,
        };
        var carried = new CatchedActionEntity { Cookie = match.Actions.NewCookie(), CatchCharacterId = toy.Id, CatchCookie = carry.Cookie };
        carry.CatchedActionCookie = carried.Cookie;
        if (!match.Actions.StartAll(requester, (other, carried), (toy, carry))) return null;
        return new() { CatchAction = carry, CatchedAction = carried };
    }

    /// <summary>Called after a carried toy was put down or thrown.</summary>
    void OnToyReleased(CharacterEntity toy)
    {
        if (toy.Health <= 0 || !match.Game.HasEntity(toy.Id)) return;
        // Otherwise toys could be stunned, lifted and thrown in an endless loop.
        match.Statuses.Start(StatusIds.StunImmunity, toy, null);
        // A toy that was put down rather than thrown overlaps its carrier, so move it aside.
        if (toy.ActionHandler!.Find<LinearFlyActionEntity>() == null) match.Movement.ResolveOverlap(toy);
    }

    // ---- explicit requests; usually toys pick things up automatically or with the throw button

    /// <summary>Picks up a weapon that lies a little out of reach.</summary>
    public Reply ReachForWeapon(MatchPlayer player)
    {
        const float ReachScale = 1.6f;
        var toy = player.Character!;
        if (!HasFreeHands(toy) && !HasSpareSlot(toy)) return ErrCode.CHARACTER_CANNOT_PICK_WEAPON;
        if (!MatchActions.CanStart(toy, MyActionType.CatchWeapon)) return ErrCode.ACTION_DISCARD;
        if (!PickUpNearest(toy, weapon => IsInPickUpRange(toy, weapon, ReachScale))) return ErrCode.NO_PICKABLE_WEAPON;
        var action = new CatchWeaponActionEntity { Time = toy.CharacterInfo.CatchWeaponTime };
        match.Actions.Start(toy, action, player);
        return new ActionResponse { Action = action };
    }

    /// <summary>Picks up a weapon at the toy's feet as the spare one.</summary>
    public int PickUpAsSpare(CharacterEntity toy, int id)
    {
        if (match.Game.GetEntity(id) is not WeaponEntity { WeaponInfo.CanPick: true } weapon) return ErrCode.WEAPON_NOT_EXIST;
        if (!IsAvailable(weapon)) return ErrCode.WEAPON_HAS_OWNER;
        if (!HasSpareSlot(toy)) return ErrCode.CHARACTER_CANNOT_SPARE_WEAPON;
        var isEquipped = IsInPickUpRange(toy, weapon) && match.Rules.CanPickUp(toy, weapon) && EquipAsSpare(toy, weapon);
        return isEquipped ? 0 : ErrCode.WEAPON_CANT_PICK;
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

    int Throw(CharacterEntity toy, CharacterEntity carried, Quaternion rot)
    {
        var info = toy.CharacterInfo;
        var from = toy.Pos;
        var farthest = match.Movement.Sweep(carried, from, Space.ToDirection(rot), info.ThrowCharacterLength);
        var to = match.Movement.FindFreePos(carried, farthest);
        var flight = new LinearFlyActionEntity
        {
            Pos = from, Rot = from == to ? rot : Space.LookAlong(to - from), Length = Vector3.Distance(from, to),
            Speed = info.ThrowCharacterSpeed, RotSpeed = info.ThrowCharacterRotSpeed,
        };
        // If a shield prevents the flight, only put the toy down.
        if (!match.Actions.Start(carried, flight))
        {
            match.Actions.StopAll(carried, MyActionType.Catched);
            return ErrCode.ACTION_DISCARD;
        }
        match.Movement.MoveAlong(carried, flight, new ForcedPath(from, to, flight.GetDuration(carried)));
        match.Actions.Start(toy, new ThrowCharacterActionEntity { Time = info.CatchWeaponTime, Rot = rot });
        match.Skills.Spawn(info.ThrowCharacterSkillId, from, rot, toy, assistant: carried.Id);
        return 0;
    }

    bool HasFreeHands(CharacterEntity toy)
    {
        if (toy is not { Weapon: < 1, Health: > 0, IsParticipant: true } || match.Rules.IsOutOfReach(toy)) return false;
        return !toy.IsRunning(MyActionType.CatchCharacter) && !toy.IsRunning(MyActionType.Catched);
    }

    /// <summary>Whether a toy can pick up a spare weapon. Its player must have unlocked the switch button.</summary>
    public bool HasSpareSlot(CharacterEntity toy)
    {
        if (toy is not { Weapon: > 0, SpareWeapon: < 1, Health: > 0, CharacterInfo.CanSpareWeapon: true }) return false;
        if (match.Seats.FindPlayer(toy) is not { Info.IsLimitSwitch: false } || match.Rules.IsOutOfReach(toy)) return false;
        return !toy.IsRunning(MyActionType.Catched);
    }

    public static bool IsAvailable(WeaponEntity weapon) =>
        weapon.IsRunning(MyActionType.Idle) || weapon.IsRunning(MyActionType.WeaponSpawn);
}
