using Common;

namespace Client;

/// <summary>How a thing comes into the running match, and how it goes.</summary>
static class EntityLifecycle
{
    static Game Game => MeManager.MainGame!;

    /// <summary>Whether the entity is new to the match. One that isn't is told of in the log.</summary>
    public static bool IsNew(GameEntity? entity, string message)
    {
        if (entity == null) return false;
        if (!Game.HasEntity(entity.Id)) return true;
        LogUtils.Error($"{message} entity already exist, id: {entity.Id}, class_id: {entity.Info.ClassId}");
        return false;
    }

    /// <summary>Takes the entity into the match and shows it.</summary>
    /// <returns>None when its class has no template: the match knows it all the same.</returns>
    public static MyGameObject? Add(GameEntity entity)
    {
        var obj = Enter(entity);
        Finish(entity);
        return obj;
    }

    /// <summary>The first half: the entity has an object, which doesn't show its state yet.</summary>
    public static MyGameObject? Enter(GameEntity entity)
    {
        Game.FireBeforeAddEntity(entity);
        Game.AddEntity(entity);
        return GameObjectManager.Instance!.InstantiateGameObject(entity);
    }

    public static void Finish(GameEntity entity)
    {
        entity.Apply();
        Game.FireAddEntity(entity);
    }

    public static void PlayAppear(MyGameObject? obj) => obj?.Obj.Get<AppearEffect>()?.Play();

    /// <summary>Takes an entity out of the match. One that was never shown has no object to take away.</summary>
    public static void Remove(int id, bool immediate)
    {
        Game.FireRemoveEntity(id);
        if (GameObjectManager.Instance!.GetObject(id) != null) GameObjectManager.Instance.DestroyGameObject(id, immediate);
        Game.RemoveEntity(id);
    }
}
