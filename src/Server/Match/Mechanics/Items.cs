using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Lets toys pick up items and accessories by running over them. Drops loot from knocked-out toys and broken objects.</summary>
sealed class Items(Match match)
{
    const float HopSeconds = 0.6f, DespawnSeconds = 20;

    const float FoodExtraRange = 1, FoodHopSpeed = 12;

    const float WallClearance = 0.2f, BagDropRange = 1.5f;

    readonly HashSet<GameEntity> hoppingEntities = [];

    /// <summary>All toys, listed once per step because everything on the floor checks them.</summary>
    readonly List<CharacterEntity> toys = [];

    public void Step()
    {
        toys.Clear();
        toys.AddRange(match.Game.GetEntities<CharacterEntity>());
        var availableEntities = match.Game.GetEntities<ActingEntity>()
            .Where(entity => entity is ItemEntity or AccessoryEntity && IsAvailable(entity)).ToList();
        foreach (var entity in availableEntities)
        {
            var food = entity as ItemPassiveBuffEntity;
            if (FindNearestToy(entity, food != null ? FoodExtraRange : 0) is not { } toy) continue;
            if (food == null || Touches(toy, food, GetPickUpRadius(food))) Touch(toy, entity);
            else if (HasLineOfSight(food, toy)) HopTo(toy, food);
        }
    }

    bool HasLineOfSight(ItemEntity food, CharacterEntity toy)
    {
        var offset = toy.Pos - food.Pos;
        return match.Movement.Ground.Raycast(food.Pos, Space.NormalizeOrZero(offset), offset.Length(), match.Game.NavMask) == null;
    }

    /// <summary>Makes food hop to a toy, which gets it on arrival if it still can. Otherwise the food falls to the floor there.</summary>
    void HopTo(CharacterEntity toy, ItemEntity food)
    {
        var hop = CreateFlight(food, toy.Pos);
        hop.TargetObj = toy.Id;
        Fly(food, hop, () =>
        {
            match.Actions.Stop(food, hop);
            food.Pos = toy.Pos;
            if (CanPickUp(toy, food)) Touch(toy, food);
            else FallDown(food);
        });
    }

    void FallDown(ItemEntity food)
    {
        var fall = CreateFlight(food, match.Terrain.FindNearestGround(food.Pos));
        food.Pos = fall.TargetPos;
        Fly(food, fall, () => match.Actions.EndWithoutBroadcast(food, fall));
    }

    static ItemMoveActionEntity CreateFlight(ItemEntity food, Vector3 target) => new()
    {
        StartPos = food.Pos, StartRot = food.Rot, StartScale = 1, TargetPos = target, Speed = FoodHopSpeed, TrackName = "leap",
    };

    void Fly(ItemEntity food, ItemMoveActionEntity flight, Action onArrived)
    {
        if (!match.Actions.Start(food, flight)) return;
        var distance = Vector3.Distance(flight.StartPos, flight.TargetPos);
        match.Scheduler.After(distance / FoodHopSpeed, "landing of an item", () =>
        {
            if (match.Game.HasEntity(food.Id)) onArrived();
        });
    }

    /// <summary>Whether something lies on the floor and can be picked up.</summary>
    public bool IsAvailable(ActingEntity entity)
    {
        if (hoppingEntities.Contains(entity) || entity is ItemEntity { Amount: < 1 }) return false;
        return entity.IsRunning(MyActionType.Idle) || entity.IsRunning(MyActionType.Drifting);
    }

    /// <summary>Whether a toy would get something by running over it.</summary>
    public bool IsAvailableFor(CharacterEntity toy, ActingEntity entity) => IsAvailable(entity) && CanPickUp(toy, entity);

    /// <summary>Returns the nearest toy that can pick up an entity and touches it, or nearly does; null if none.</summary>
    CharacterEntity? FindNearestToy(ActingEntity entity, float extraRange)
    {
        // No toy reaches farther than this, so most are ruled out by their distance alone.
        const float MaxReach = 5;
        var radius = GetPickUpRadius(entity) + extraRange;
        CharacterEntity? nearest = null;
        var minDistanceSquared = MaxReach * MaxReach;
        foreach (var toy in toys)
        {
            var distance = Vector3.DistanceSquared(toy.Pos, entity.Pos);
            if (distance < minDistanceSquared && Touches(toy, entity, radius) && CanPickUp(toy, entity))
                (nearest, minDistanceSquared) = (toy, distance);
        }
        return nearest;
    }

    static bool Touches(CharacterEntity toy, ActingEntity entity, float radius) =>
        CollisionMath.Overlaps(
            toy.CharacterInfo.PhyPickItemInfo, toy.Pos, toy.Rot, Formula.PICK_RANGE_SCALE(toy.PropDict), entity.Pos, radius);

    /// <summary>Returns the items at a toy's feet that would go into its bag if there were room.</summary>
    public IEnumerable<ItemEntity> FindBagItemsNear(CharacterEntity toy) =>
        match.Game.GetEntities<ItemEntity>()
            .Where(item =>
                item.ItemInfo.InBag && IsAvailable(item) && IsIntendedFor(toy, item) && Touches(toy, item, GetPickUpRadius(item)));

    static float GetPickUpRadius(ActingEntity entity)
    {
        var shape = entity is ItemEntity item ? item.ItemInfo.PhyInfo : ((AccessoryEntity)entity).AccessoryInfo.PhyInfo;
        return shape is PhyCircleInfo circle ? circle.Radius : 0;
    }

    bool CanPickUp(CharacterEntity toy, ActingEntity entity)
    {
        if (toy.Health <= 0 || !toy.IsParticipant) return false;
        if (match.Rules.IsOutOfReach(toy) || !match.Rules.CanPickUp(toy, entity)) return false;
        if (entity is AccessoryEntity accessory) return Inventory.CanWear(toy, accessory);
        var item = (ItemEntity)entity;
        if (!MatchActions.CanStart(toy, item.ItemInfo.TouchAction) || !IsIntendedFor(toy, item)) return false;
        return item switch
        {
            { ItemInfo.InBag: true } => match.Inventory.HasRoom(toy, item),
            // Toys with full health leave healing items alone.
            ItemPassiveBuffEntity { ItemPassiveBuffInfo: { Hp: > 0, Exp: 0, HpToExp: false } } => toy.Hp < CharacterEntity.FullHp,
            ItemBulletEntity => match.Holding.GetHeldWeapon(toy) is WeaponWithBulletEntity gun && gun.Bullet < Formula.FLOAT_SCALE,
            _ => true,
        };
    }

    bool IsIntendedFor(CharacterEntity toy, ItemEntity item)
    {
        if (GetSource(item) is not CharacterEntity source) return true;
        return item.ItemInfo.TouchType switch
        {
            ItemTouchType.Self => toy == source,
            ItemTouchType.Enermy => toy.Faction != source.Faction,
            ItemTouchType.Friend => toy.Faction == source.Faction,
            _ => true,
        };
    }

    /// <summary>Returns the entity that has put an item down, or null.</summary>
    GameEntity? GetSource(ItemEntity item) => match.Game.GetEntity(item.SourceInfo?.Id ?? 0);

    /// <summary>Gives something to a toy: the toy uses it, wears it or puts it into its bag.</summary>
    public void Touch(CharacterEntity toy, ActingEntity entity)
    {
        if (entity is AccessoryEntity accessory) match.Inventory.Wear(toy, accessory);
        else if (entity is ItemEntity { ItemInfo.InBag: true } item) match.Inventory.AddToBag(toy, item);
        else Use(toy, (ItemEntity)entity);
    }

    /// <summary>
    /// Applies the effect of an item to a toy. Clients compute changes of health, growth, anger and money themselves when they are notified
    /// of the touch. Statuses, skills and ammunition are sent separately.
    /// </summary>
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
            case ItemSkillEntity { ItemSkillInfo.SkillId: var skill }:
                match.Skills.Spawn(skill, item.Pos, item.Rot, GetSource(item));
                break;
            case ItemBulletEntity: Refill(toy); break;
        }
        var isUsedUp = item.ConsumeUse();
        if (isUsedUp && item.IsRemovedByClients) match.RemoveWithoutBroadcast(item);
        else if (isUsedUp) match.Remove(item);
        match.Rules.OnItemUsed(toy, item);
    }

    void Refill(CharacterEntity toy)
    {
        if (match.Holding.GetHeldWeapon(toy) is not WeaponWithBulletEntity gun) return;
        gun.Bullet = Formula.FLOAT_SCALE;
        match.Broadcast(MsgType.GAME_SET_BULLET, new WeaponBulletMsg { WeaponId = gun.Id, Bullet = gun.Bullet });
    }

    // ---- drops

    /// <summary>Makes a knocked-out toy drop a part of its growth, and something that heals.</summary>
    public void DropLoot(CharacterEntity toy)
    {
        if (match.Game.Info.DropInfo is not { CharacterDropEnable: true } drop || !toy.IsParticipant) return;
        var growth = drop.DropExpMin + (int)(toy.Exp * drop.DropExpPercent);
        var health = drop.DropHpMin + (int)(toy.GetProp(PropType.MaxHp) * drop.DropHpPercent);
        var kinds = Formula.CalcDrop(new() { [DropType.Exp] = growth, [DropType.Hp] = health })!;
        Drop(toy, [.. kinds.SelectMany(kind => Enumerable.Repeat(kind.Key, kind.Value))], drop.DropExpRange);
    }

    /// <summary>Drops the contents of something that has broken, such as a crate.</summary>
    public void DropLoot(GameEntity broken)
    {
        if (match.Game.Info.DropInfo is not { } drop) return;
        if (drop.DropInfoList.ElementAtOrDefault(drop.EntityIdList.IndexOf(broken.Info.ClassId)) is not { } contents) return;
        var random = Host.Current.Random;
        List<int> classes = [];
        foreach (var entry in contents.EntityDropList)
        {
            if (random.NextSingle() >= entry.Percent) continue;
            classes.AddRange(Enumerable.Repeat(entry.EntityId, random.Next(entry.MinCount, entry.MaxCount + 1)));
            if (contents.OnlyOnePerDrop) break;
        }
        Drop(broken, classes, contents.DropMaxRange);
    }

    /// <summary>Creates things that hop out of an entity and land around it.</summary>
    public void Drop(GameEntity source, List<int> classes, float range)
    {
        var message = new DropEntityMsg { SourceEntityId = source.Id };
        var angle = Host.Current.Random.NextSingle() * 360;
        foreach (var (i, classId) in classes.Index())
        {
            if (EntityFactory.Create(match.Game, classId, source.Pos, Quaternion.Identity) is not ActingEntity entity) continue;
            Scatter(entity, source, angle + 360f * i / classes.Count, range);
            match.AddWithoutBroadcast(entity);
            message.EntityList.Add(entity);
        }
        if (message.EntityList.Count > 0) match.Broadcast(MsgType.GAME_DROP_ENTITY, message);
    }

    /// <summary>Drops something worn or carried in a bag near its owner, and returns the data with which clients show it there.</summary>
    public PosActionEndInfo PlaceOnGround(ActingEntity entity, ActionEntity action)
    {
        var (owner, range) = action switch
        {
            AccessoryWearedActionEntity worn => (worn.CharacterId, ((AccessoryEntity)entity).AccessoryInfo.PutdownRange),
            InBagActionEntity packed => (packed.CharacterId, BagDropRange),
            _ => throw new ArgumentException($"An entity with the action {action.ActionType} is neither worn nor in a bag."),
        };
        Scatter(entity, match.Game.GetEntity(owner) ?? entity, Host.Current.Random.NextSingle() * 360, range);
        return new PosActionEndInfo { Cookie = action.Cookie, Pos = entity.Pos, Rot = entity.Rot };
    }

    /// <summary>
    /// Makes something hop away, but not behind a wall or into a hole. It can't be picked up while it hops. Items disappear if nobody picks
    /// them up; accessories stay.
    /// </summary>
    void Scatter(ActingEntity entity, GameEntity source, float angle, float range)
    {
        var offset = Space.ToDirection(Space.Rotation(0, angle, 0)) * range * (0.6f + 0.4f * Host.Current.Random.NextSingle());
        var end = match.Movement.Ground.Move(match.Terrain.FindNearestGround(source.Pos), offset, WallClearance, match.Game.NavMask);
        var pos = match.Rules.GetDropPosition(entity, match.Terrain.FindNearestGround(end));
        (entity.Pos, entity.Rot) = (pos, Quaternion.Identity);
        hoppingEntities.Add(entity);
        match.Scheduler.After(HopSeconds, "landing of a dropped entity", () => hoppingEntities.Remove(entity));
        if (entity is AccessoryEntity) return;
        match.Scheduler.After(DespawnSeconds, "removal of a dropped item", () =>
        {
            if (entity.Pos == pos && entity.IsRunning(MyActionType.Idle)) match.Remove(entity);
        });
    }
}
