using Common;

namespace Client;

/// <summary>Adds entities to the running match and removes them.</summary>
static class EntityLifecycle
{
    static Game Game => MeManager.MainGame!;

    /// <summary>Returns whether an entity is new to the match. Logs an error if the match already contains it.</summary>
    public static bool IsNew(GameEntity? entity, string message)
    {
        if (entity == null) return false;
        if (!Game.HasEntity(entity.Id)) return true;
        LogUtils.Error($"{message} entity already exist, id: {entity.Id}, class_id: {entity.Info.ClassId}");
        return false;
    }

    /// <summary>Adds an entity to the match and shows it.</summary>
    /// <returns>The entity's object, or null if its class has no template. The entity is added in either case.</returns>
    public static MyGameObject? Add(GameEntity entity)
    {
        var obj = BeginAdd(entity);
        EndAdd(entity);
        return obj;
    }

    /// <summary>
    /// Adds an entity to the match and creates its object, which shows the entity's state only after <see cref="EndAdd"/>.
    /// </summary>
    public static MyGameObject? BeginAdd(GameEntity entity)
    {
        Game.FireBeforeAddEntity(entity);
        Game.AddEntity(entity);
        return GameObjectManager.Instance!.InstantiateGameObject(entity);
    }

    public static void EndAdd(GameEntity entity)
    {
        entity.Apply();
        Game.FireAddEntity(entity);
    }

    public static void PlayAppear(MyGameObject? obj) => obj?.Obj.Get<AppearEffect>()?.Play();

    /// <summary>Removes an entity from the match, with its object if it has one.</summary>
    public static void Remove(int id, bool immediate)
    {
        Game.FireRemoveEntity(id);
        if (GameObjectManager.Instance!.GetObject(id) != null) GameObjectManager.Instance.DestroyGameObject(id, immediate);
        Game.RemoveEntity(id);
    }
}
