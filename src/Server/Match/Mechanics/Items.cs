using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Who runs over what lies about, and what falls out of toys that are knocked out and of things that break.</summary>
sealed class Items(Match match)
{
    /// <summary>Seconds in which something dropped hops to its place, and after which it vanishes if nobody wants it.</summary>
    const float HopSeconds = 0.6f, DespawnSeconds = 20;

    /// <summary>What is eaten hops to whoever runs by so much farther off, in cells and cells a second.</summary>
    const float FoodExtraRange = 1, HopSpeed = 12;

    /// <summary>Things keep so far from walls, and what falls out of a bag lies so near.</summary>
    const float Room = 0.2f, OutOfBag = 1.5f;

    readonly HashSet<GameEntity> hopping = [];

    /// <summary>All toys of this step. Each thing that lies about asks for them.</summary>
    readonly List<CharacterEntity> toys = [];

    public void Step()
    {
        toys.Clear();
        toys.AddRange(match.Game.GetEntities<CharacterEntity>());
        var loose = match.Game.GetEntities<ActingEntity>().Where(thing => thing is ItemEntity or AccessoryEntity && IsAvailable(thing)).ToList();
        foreach (var thing in loose)
        {
            var food = thing as ItemPassiveBuffEntity;
            if (Nearest(thing, food != null ? FoodExtraRange : 0) is not { } toy) continue;
            if (food == null || Touches(toy, food, PickUpRadius(food))) Touch(toy, thing);
            else if (HasLineOfSight(food, toy)) HopTo(toy, food);
        }
    }

    bool HasLineOfSight(ItemEntity food, CharacterEntity toy)
    {
        var way = toy.Pos - food.Pos;
        return match.Movement.Ground.Raycast(food.Pos, Space.Normal(way), way.Length(), match.Game.NavMask) == null;
    }

    /// <summary>He gets it when it has arrived, if he may still have it. Otherwise it falls down there.</summary>
    void HopTo(CharacterEntity toy, ItemEntity food)
    {
        var hop = Flight(food, toy.Pos);
        hop.TargetObj = toy.Id;
        Fly(food, hop, () =>
        {
            match.Actions.Stop(food, hop);
            food.Pos = toy.Pos;
            if (MayHave(toy, food)) Touch(toy, food);
            else FallDown(food);
        });
    }

    void FallDown(ItemEntity food)
    {
        var fall = Flight(food, match.Terrain.NearestGround(food.Pos));
        food.Pos = fall.TargetPos;
        Fly(food, fall, () => match.Actions.Drop(food, fall));
    }

    static ItemMoveActionEntity Flight(ItemEntity food, Vector3 target) => new()
    {
        StartPos = food.Pos, StartRot = food.Rot, StartScale = 1, TargetPos = target, Speed = HopSpeed, TrackName = "leap",
    };

    void Fly(ItemEntity food, ItemMoveActionEntity flight, Action arrive)
    {
        if (!match.Actions.Start(food, flight)) return;
        var length = Vector3.Distance(flight.StartPos, flight.TargetPos);
        match.Scheduler.After(length / HopSpeed, "something that hops to a toy", () =>
        {
            if (match.Game.HasEntity(food.Id)) arrive();
        });
    }

    /// <summary>Whether something lies there for whoever comes first.</summary>
    public bool IsAvailable(ActingEntity thing)
    {
        if (hopping.Contains(thing) || thing is ItemEntity { Amount: < 1 }) return false;
        return thing.IsRunning(MyActionType.Idle) || thing.IsRunning(MyActionType.Drifting);
    }

    /// <summary>Whether a toy would get something if it ran there.</summary>
    public bool IsAvailableFor(CharacterEntity toy, ActingEntity thing) => IsAvailable(thing) && MayHave(toy, thing);

    /// <summary>The nearest of those who touch a thing, or nearly, and may have it.</summary>
    CharacterEntity? Nearest(ActingEntity thing, float farther)
    {
        // Nobody's hands reach so far, which spares looking at them closely.
        const float Far = 5;
        var width = PickUpRadius(thing) + farther;
        CharacterEntity? nearest = null;
        var least = Far * Far;
        foreach (var toy in toys)
        {
            var distance = Vector3.DistanceSquared(toy.Pos, thing.Pos);
            if (distance < least && Touches(toy, thing, width) && MayHave(toy, thing)) (nearest, least) = (toy, distance);
        }
        return nearest;
    }

    static bool Touches(CharacterEntity toy, ActingEntity thing, float width) =>
        CollisionMath.Overlaps(toy.CharacterInfo.PhyPickItemInfo, toy.Pos, toy.Rot, Formula.PICK_RANGE_SCALE(toy.PropDict), thing.Pos, width);

    /// <summary>What lies at a toy's feet that could go into its bag if there were room.</summary>
    public IEnumerable<ItemEntity> LeftFor(CharacterEntity toy) =>
        match.Game.GetEntities<ItemEntity>()
            .Where(item => item.ItemInfo.InBag && IsAvailable(item) && IsFor(toy, item) && Touches(toy, item, PickUpRadius(item)));

    static float PickUpRadius(ActingEntity thing)
    {
        var shape = thing is ItemEntity item ? item.ItemInfo.PhyInfo : ((AccessoryEntity)thing).AccessoryInfo.PhyInfo;
        return shape is PhyCircleInfo circle ? circle.Radius : 0;
    }

    bool MayHave(CharacterEntity toy, ActingEntity thing)
    {
        if (toy.Health <= 0 || !toy.IsParticipant) return false;
        if (match.Rules.IsAway(toy) || !match.Rules.MayTake(toy, thing)) return false;
        if (thing is AccessoryEntity accessory) return Inventory.CanWear(toy, accessory);
        var item = (ItemEntity)thing;
        if (!MatchActions.CanStart(toy, item.ItemInfo.TouchAction) || !IsFor(toy, item)) return false;
        return item switch
        {
            { ItemInfo.InBag: true } => match.Inventory.HasRoom(toy, item),
            // Nobody eats a plaster for nothing.
            ItemPassiveBuffEntity { ItemPassiveBuffInfo: { Hp: > 0, Exp: 0, HpToExp: false } } => toy.Hp < CharacterEntity.FullHp,
            ItemBulletEntity => match.Holding.HeldWeapon(toy) is WeaponWithBulletEntity gun && gun.Bullet < Formula.FLOAT_SCALE,
            _ => true,
        };
    }

    bool IsFor(CharacterEntity toy, ItemEntity item)
    {
        if (SourceOf(item) is not CharacterEntity source) return true;
        return item.ItemInfo.TouchType switch
        {
            ItemTouchType.Self => toy == source,
            ItemTouchType.Enermy => toy.Faction != source.Faction,
            ItemTouchType.Friend => toy.Faction == source.Faction,
            _ => true,
        };
    }

    /// <summary>Whoever has put an item down.</summary>
    GameEntity? SourceOf(ItemEntity item) => match.Game.GetEntity(item.SourceInfo?.Id ?? 0);

    /// <summary>A toy gets something: it is eaten, worn or goes into the bag.</summary>
    public void Touch(CharacterEntity toy, ActingEntity thing)
    {
        if (thing is AccessoryEntity accessory) match.Inventory.Wear(toy, accessory);
        else if (thing is ItemEntity { ItemInfo.InBag: true } item) match.Inventory.AddToBag(toy, item);
        else Use(toy, (ItemEntity)thing);
    }

    /// <summary>Lets an item do to a toy what its class says. Clients are told of the touch, and work out the rest.</summary>
    public void Use(CharacterEntity toy, ItemEntity item)
    {
        item.Touch(toy);
        match.Broadcast(MsgType.GAME_TOUCH_ITEM, new TouchItemMsg { CharacterId = toy.Id, ItemId = item.Id });
        switch (item)
        {
            case ItemActionEntity { ItemActionInfo.ActionList: var statuses }:
                foreach (var status in statuses) match.Statuses.Start(status, toy, toy);
                break;
            case ItemBagActionEntity { BagActionInfo.ActionId: var status }: match.Statuses.Start(status, toy, toy); break;
            case ItemSkillEntity { ItemSkillInfo.SkillId: var skill }: match.Skills.Spawn(skill, item.Pos, item.Rot, SourceOf(item)); break;
            case ItemBulletEntity: Refill(toy); break;
        }
        var isUsedUp = item.ConsumeUse();
        if (isUsedUp && item.IsRemovedByClients) match.RemoveWithoutBroadcast(item);
        else if (isUsedUp) match.Remove(item);
        match.Rules.Took(toy, item);
    }

    void Refill(CharacterEntity toy)
    {
        if (match.Holding.HeldWeapon(toy) is not WeaponWithBulletEntity gun) return;
        gun.Bullet = Formula.FLOAT_SCALE;
        match.Broadcast(MsgType.GAME_SET_BULLET, new WeaponBulletMsg { WeaponId = gun.Id, Bullet = gun.Bullet });
    }

    // ---- what falls out

    /// <summary>Whoever is knocked out leaves a part of what he has eaten, and something against bruises.</summary>
    public void DropLoot(CharacterEntity toy)
    {
        if (match.Game.Info.DropInfo is not { CharacterDropEnable: true } drop || !toy.IsParticipant) return;
        var growth = drop.DropExpMin + (int)(toy.Exp * drop.DropExpPercent);
        var health = drop.DropHpMin + (int)(toy.GetProp(PropType.MaxHp) * drop.DropHpPercent);
        var kinds = Formula.CalcDrop(new() { [DropType.Exp] = growth, [DropType.Hp] = health })!;
        Drop(toy, [.. kinds.SelectMany(kind => Enumerable.Repeat(kind.Key, kind.Value))], drop.DropExpRange);
    }

    /// <summary>A crate breaks open.</summary>
    public void DropLoot(GameEntity thing)
    {
        if (match.Game.Info.DropInfo is not { } drop) return;
        if (drop.DropInfoList.ElementAtOrDefault(drop.EntityIdList.IndexOf(thing.Info.ClassId)) is not { } inside) return;
        var random = Host.Current.Random;
        List<int> found = [];
        foreach (var kind in inside.EntityDropList)
        {
            if (random.NextSingle() >= kind.Percent) continue;
            found.AddRange(Enumerable.Repeat(kind.EntityId, random.Next(kind.MinCount, kind.MaxCount + 1)));
            if (inside.OnlyOnePerDrop) break;
        }
        Drop(thing, found, inside.DropMaxRange);
    }

    /// <summary>Things hop out of something and come to lie round it.</summary>
    public void Drop(GameEntity source, List<int> classes, float range)
    {
        var message = new DropEntityMsg { SourceEntityId = source.Id };
        var turn = Host.Current.Random.NextSingle() * 360;
        foreach (var (i, classId) in classes.Index())
        {
            if (EntityFactory.Create(match.Game, classId, source.Pos, Quaternion.Identity) is not ActingEntity thing) continue;
            Scatter(thing, source, turn + 360f * i / classes.Count, range);
            match.AddWithoutBroadcast(thing);
            message.EntityList.Add(thing);
        }
        if (message.EntityList.Count > 0) match.Broadcast(MsgType.GAME_DROP_ENTITY, message);
    }

    /// <summary>Tells how something that was worn or in a bag comes to lie near whoever had it.</summary>
    public PosActionEndInfo PlaceOnGround(ActingEntity thing, ActionEntity action)
    {
        var (owner, range) = action switch
        {
            AccessoryWearedActionEntity worn => (worn.CharacterId, ((AccessoryEntity)thing).AccessoryInfo.PutdownRange),
            InBagActionEntity packed => (packed.CharacterId, OutOfBag),
            _ => throw new ArgumentException($"Nobody has what does {action.ActionType}."),
        };
        Scatter(thing, match.Game.GetEntity(owner) ?? thing, Host.Current.Random.NextSingle() * 360, range);
        return new PosActionEndInfo { Cookie = action.Cookie, Pos = thing.Pos, Rot = thing.Rot };
    }

    /// <summary>
    /// Something hops away, never behind a wall nor into a hole. Nobody gets it while it hops, and what nobody wants vanishes.
    /// </summary>
    void Scatter(ActingEntity thing, GameEntity source, float turn, float range)
    {
        var way = Space.ToDirection(Space.Rotation(0, turn, 0)) * range * (0.6f + 0.4f * Host.Current.Random.NextSingle());
        var end = match.Movement.Ground.Move(match.Terrain.NearestGround(source.Pos), way, Room, match.Game.NavMask);
        var place = match.Rules.FallsTo(thing, match.Terrain.NearestGround(end));
        (thing.Pos, thing.Rot) = (place, Quaternion.Identity);
        hopping.Add(thing);
        match.Scheduler.After(HopSeconds, "something that hops", () => hopping.Remove(thing));
        if (thing is AccessoryEntity) return;
        match.Scheduler.After(DespawnSeconds, "something that nobody wants", () =>
        {
            if (thing.Pos == place && thing.IsRunning(MyActionType.Idle)) match.Remove(thing);
        });
    }
}
