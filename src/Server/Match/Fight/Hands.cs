using System.Numerics;
using System.Runtime.CompilerServices;
using Base;
using Common;

namespace Server;

/// <summary>Taking, throwing and laying down: weapons, and toys that see stars.</summary>
sealed class Hands
{
    /// <summary>
    /// Whoever has just hit can't change his weapon for so long, or two in turn would hit more often than the better one.
    /// </summary>
    const float Breath = 0.5f;

    readonly Match match;
    readonly Dictionary<WeaponEntity, long> lying = [];
    readonly ConditionalWeakTable<WeaponEntity, WeaponUse> uses = [];

    public Hands(Match match)
    {
        this.match = match;
        match.Actions.Ended += (entity, action, _) =>
        {
            // It may end because something else begins, which comes first.
            if (action is CatchedActionEntity) match.Agenda.Soon(() => SetFree((CharacterEntity)entity));
            // What a pump has sipped is spilt as soon as nobody holds it.
            if (action is WeaponArmedActionEntity) match.Actions.StopAll((WeaponEntity)entity, MyActionType.WeaponSyringeFull);
        };
    }

    public WeaponEntity? WeaponOf(CharacterEntity toy) => match.Game.Find<WeaponEntity>(toy.Weapon);

    /// <summary>What the button of a weapon does.</summary>
    public WeaponUse UseOf(WeaponEntity weapon) => uses.GetValue(weapon, _ => WeaponUse.For(match, weapon));

    /// <summary>Whoever runs over a weapon with free hands takes it, and puts a second one away.</summary>
    public void Step()
    {
        var takers = match.Game.All<CharacterEntity>().Where(toy => AreFree(toy) || HasRoom(toy)).ToList();
        foreach (var toy in takers) TakeFirst(toy, weapon => AtFeet(toy, weapon));
    }

    static bool AtFeet(CharacterEntity toy, WeaponEntity weapon, float reach = 1) =>
        Shapes.Touches(toy.CharacterInfo.PhyPickItemInfo, toy.Pos, toy.Rot, reach * Formula.PICK_RANGE_SCALE(toy.PropDict), weapon.Pos, 0);

    /// <summary>Gives a toy the nearest weapon, if it may take that.</summary>
    public bool TakeFirst(CharacterEntity toy, Func<WeaponEntity, bool> isNear)
    {
        var nearest = match.Game.All<WeaponEntity>()
            .Where(weapon => weapon.WeaponInfo.CanPick && IsLoose(weapon) && isNear(weapon))
            .MinBy(weapon => weapon.DistanceTo(toy));
        if (nearest == null || !match.Rules.MayTake(toy, nearest)) return false;
        return toy.Weapon > 0 ? PutAway(toy, nearest) : Take(toy, nearest);
    }

    /// <summary>Puts a weapon into a toy's hand.</summary>
    public bool Take(CharacterEntity toy, WeaponEntity weapon) => match.Actions.StartAll(
        (weapon, new WeaponArmedActionEntity { CharacterId = toy.Id }), (toy, new ArmWeaponActionEntity { WeaponId = weapon.Id }));

    /// <summary>Makes a weapon and puts it into a toy's hand.</summary>
    public void Give(CharacterEntity toy, int weaponClass)
    {
        if (Scenery.Make(match.Game, weaponClass, toy.Pos, toy.Rot) is not WeaponEntity weapon) return;
        match.Add(weapon);
        Take(toy, weapon);
    }

    bool PutAway(CharacterEntity toy, WeaponEntity weapon) => match.Actions.StartAll(
        (weapon, new WeaponSparedActionEntity { CharacterId = toy.Id }), (toy, new SpareWeaponActionEntity { WeaponId = weapon.Id }));

    /// <summary>Changes the weapon in the hand for the one put away. One of the places may be empty.</summary>
    public int Switch(CharacterEntity toy)
    {
        var held = WeaponOf(toy);
        var spare = match.Game.Find<WeaponEntity>(toy.SpareWeapon);
        if (held == null && spare == null) return ErrCode.WEAPON_NOT_EXIST;
        if (held != null && IsInUse(held)) return ErrCode.SKILL_CD;
        if (!Actions.CanStart(toy, MyActionType.SwitchWeapon)) return ErrCode.ACTION_DISCARD;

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
        match.Tell(MsgType.GAME_SWITCH_WEAPON, new SwitchWeaponMsg
        {
            CharacterId = toy.Id,
            EntityIdList = [.. deeds.Select(deed => deed.Entity.Id)],
            ActionList = [.. deeds.Select(deed => deed.Action)],
        });
        return 0;
    }

    /// <summary>Whether a weapon does something, or did so a moment ago.</summary>
    bool IsInUse(WeaponEntity weapon) =>
        match.Casts.Find(weapon) != null || weapon.IsInCd && match.Agenda.Since(weapon.LastSkillTime) < Breath;

    /// <summary>Lets a weapon fly to a toy's feet.</summary>
    public void Fetch(CharacterEntity toy, WeaponEntity weapon)
    {
        const float Speed = 12, Near = 0.3f;
        var way = toy.Pos - weapon.Pos;
        var dir = Space.Normal(way);
        var length = MathF.Max(0, way.Length() - Near);
        var flight = new WeaponFlyActionEntity
        {
            StartPos = weapon.Pos, StartRot = Quaternion.Identity, Scale = weapon.Scale,
            Rot = Space.Look(dir), Dist = length, Speed = Speed,
        };
        if (!match.Actions.Start(weapon, flight)) return;
        var place = weapon.Pos + dir * length;
        match.Agenda.In(length / Speed, "a weapon that is fetched", () =>
        {
            if (weapon.Does(flight)) match.Actions.Stop(weapon, flight, LayDown(weapon, flight, place));
        });
    }

    /// <summary>Tells how a weapon comes to lie on the floor. What nobody takes for a while vanishes.</summary>
    /// <param name="place">None for where its holder is.</param>
    public PosActionEndInfo LayDown(WeaponEntity weapon, ActionEntity action, Vector3? place = null, Quaternion? look = null)
    {
        var info = weapon.WeaponInfo;
        var holder = match.Game.GetEntity(action.Holder?.Id ?? 0) ?? weapon;
        var below = (place ?? holder.Pos) with { Y = match.Game.Info.GroundHeight };
        // The record says where it lies; clients show exactly what they are told here.
        (weapon.Pos, weapon.Rot) = (match.Terrain.Firm(below), look ?? holder.Rot);
        var since = match.Agenda.Now;
        lying[weapon] = since;
        match.Agenda.In(info.DestroyTime, "a weapon that nobody takes", () =>
        {
            if (match.Game.HasEntity(weapon.Id) && lying[weapon] == since && weapon.Does(MyActionType.Idle)) match.Remove(weapon);
        });
        return new PosActionEndInfo
        {
            Cookie = action.Cookie,
            Pos = weapon.Pos + Space.Rotate(weapon.Rot, info.GroundOffset) * weapon.Scale,
            Rot = Space.Safe(weapon.Rot) * Space.Rotation(info.GroundRotation),
        };
    }

    /// <summary>Throws what a toy holds, or else lifts the toy before it, or else dives for a weapon.</summary>
    public int Throw(CharacterEntity toy, Quaternion look)
    {
        if (WeaponOf(toy) is { } weapon) return match.Casts.Throw(toy, weapon.WeaponInfo.ThrowInfo?.SkillId ?? 0, look, weapon);
        if (CarriedBy(toy) is { Entity: CharacterEntity carried }) return Throw(toy, carried, look);

        var dizzy = match.Game.All<CharacterEntity>().FirstOrDefault(other => CanLift(toy, other));
        if (dizzy != null) return Lift(toy, dizzy) != null ? 0 : ErrCode.ACTION_DISCARD;

        var dive = toy.CharacterInfo.RollPickSkill;
        return dive > 0 ? match.Casts.Start(toy, dive, look) : ErrCode.CHARACTER_SKILL_NOT_EXISTS;
    }

    /// <summary>The toy that another one carries about, and what it does there.</summary>
    (ActingEntity Entity, ActionEntity Action)? CarriedBy(CharacterEntity toy) =>
        toy.ActionHandler!.Find<CatchCharacterActionEntity>()?.Held?.Find(match.Game);

    /// <summary>Only who sees stars can be lifted, and stars end carrying: so carried toys form no chains.</summary>
    bool CanLift(CharacterEntity toy, CharacterEntity other)
    {
        if (other == toy || !toy.CharacterInfo.CanPickCharacter || !AreFree(toy)) return false;
        return other.Does(MyActionType.Stun) && toy.Reaches(toy.CharacterInfo.PhyPickCharacterInfo, other);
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
    void SetFree(CharacterEntity toy)
    {
        if (toy.Health <= 0 || !match.Game.HasEntity(toy.Id)) return;
        // Or stars, lifting and throwing went round for ever.
        match.Statuses.Start(StatusIds.Steady, toy, null);
        // Who is only put down was where his carrier is.
        if (toy.ActionHandler!.Find<LinearFlyActionEntity>() == null) match.Movement.SetApart(toy);
    }

    // ---- what a player asks for by its name; most of it comes into his hands by itself or by the throw button

    /// <summary>Reaches for a weapon that lies a little farther off.</summary>
    public Reply Reach(MatchPlayer player)
    {
        const float Stretched = 1.6f;
        var toy = player.Character!;
        if (!AreFree(toy) && !HasRoom(toy)) return ErrCode.CHARACTER_CANNOT_PICK_WEAPON;
        if (!Actions.CanStart(toy, MyActionType.CatchWeapon)) return ErrCode.ACTION_DISCARD;
        if (!TakeFirst(toy, weapon => AtFeet(toy, weapon, Stretched))) return ErrCode.NO_PICKABLE_WEAPON;
        var reach = new CatchWeaponActionEntity { Time = toy.CharacterInfo.CatchWeaponTime };
        match.Actions.Start(toy, reach, player);
        return new ActionResponse { Action = reach };
    }

    /// <summary>Puts a weapon away that lies at a toy's feet.</summary>
    public int Stow(CharacterEntity toy, int id)
    {
        if (match.Game.GetEntity(id) is not WeaponEntity { WeaponInfo.CanPick: true } weapon) return ErrCode.WEAPON_NOT_EXIST;
        if (!IsLoose(weapon)) return ErrCode.WEAPON_HAS_OWNER;
        if (!HasRoom(toy)) return ErrCode.CHARACTER_CANNOT_SPARE_WEAPON;
        var isTaken = AtFeet(toy, weapon) && match.Rules.MayTake(toy, weapon) && PutAway(toy, weapon);
        return isTaken ? 0 : ErrCode.WEAPON_CANT_PICK;
    }

    public Reply Lift(MatchPlayer player, int id)
    {
        var toy = player.Character!;
        if (match.Game.GetEntity(id) is not CharacterEntity other) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (!CanLift(toy, other)) return ErrCode.ACTION_DISCARD;
        return Lift(toy, other, player) is { } lifted ? lifted : ErrCode.ACTION_DISCARD;
    }

    public int PutDown(CharacterEntity toy)
    {
        if (CarriedBy(toy) is not { } carried) return ErrCode.NOT_CATCH_HOLD;
        match.Actions.Stop(carried.Entity, carried.Action);
        return 0;
    }

    int Throw(CharacterEntity toy, CharacterEntity carried, Quaternion look)
    {
        var info = toy.CharacterInfo;
        var from = toy.Pos;
        var farthest = match.Movement.Sweep(carried, from, Space.Ahead(look), info.ThrowCharacterLength);
        var to = match.Movement.Apart(carried, farthest);
        var flight = new LinearFlyActionEntity
        {
            Pos = from, Rot = from == to ? look : Space.Look(to - from), Length = Vector3.Distance(from, to),
            Speed = info.ThrowCharacterSpeed, RotSpeed = info.ThrowCharacterRotSpeed,
        };
        // A shield may forbid it; then he is only put down.
        if (!match.Actions.Start(carried, flight))
        {
            match.Actions.StopAll(carried, MyActionType.Catched);
            return ErrCode.ACTION_DISCARD;
        }
        match.Movement.Carry(carried, flight, new ForcedWay(from, to, flight.LengthOn(carried)));
        match.Actions.Start(toy, new ThrowCharacterActionEntity { Time = info.CatchWeaponTime, Rot = look });
        match.Casts.Burst(info.ThrowCharacterSkillId, from, look, toy, assistant: carried.Id);
        return 0;
    }

    bool AreFree(CharacterEntity toy)
    {
        if (toy is not { Weapon: < 1, Health: > 0, TakesPart: true } || match.Rules.IsAway(toy)) return false;
        return !toy.Does(MyActionType.CatchCharacter) && !toy.Does(MyActionType.Catched);
    }

    /// <summary>Only who has the button for it puts a second weapon away.</summary>
    public bool HasRoom(CharacterEntity toy)
    {
        if (toy is not { Weapon: > 0, SpareWeapon: < 1, Health: > 0, CharacterInfo.CanSpareWeapon: true }) return false;
        if (match.Seats.Of(toy) is not { Seat.IsLimitSwitch: false } || match.Rules.IsAway(toy)) return false;
        return !toy.Does(MyActionType.Catched);
    }

    public static bool IsLoose(WeaponEntity weapon) =>
        weapon.Does(MyActionType.Idle) || weapon.Does(MyActionType.WeaponSpawn);
}
