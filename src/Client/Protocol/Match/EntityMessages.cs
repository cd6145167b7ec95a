/*
 * Keeps the client's entities in step with the server by adding, removing, moving and overwriting
 * them as messages arrive. Entities that appear during play must pass EntityLifecycle.IsNew.
 * BeginAdd then registers the entity and creates its object, and EndAdd applies the state and
 * raises the event. The initial list skips these steps and only fills the match. Removal goes
 * through EntityLifecycle.Remove, while position fixes act on the object directly.
 */
using Common;
using KeelNetClient;

namespace Client;

// The entities of a match and their positions.

/// <summary>Adds the entities with which the match begins. The scene shows them later.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_ADD)]
public static class MsgGameEntityAdd
{
    public static void OnMessage(NetMessage message)
    {
        var list = (EntityListAppearMsg)message.data!;
        // The clock is adjusted before the entities are added. A time of 0 counts as missing: it
        // is logged and the clock left alone, but the entities are still added.
        if (list.NowTime != 0) TimeManager.Instance.HandleServerTime(list.NowTime, reset: false);
        else LogUtils.Error("MsgGameEntityAdd now time == 0");
        // Only the match is filled here, without the duplicate check, the object and the lifecycle
        // events that EntityLifecycle provides.
        foreach (var entity in list.EntityList)
            if (entity != null) MeManager.MainGame!.AddEntity(entity);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_APPEAR)]
public sealed class MsgGameEntityAppear : MsgGameBase<EntityAppearMsg>
{
    protected override void DoMessage(EntityAppearMsg msg)
    {
        if (EntityLifecycle.IsNew(msg.Entity, "MsgGameCreate")) EntityLifecycle.PlayAppear(EntityLifecycle.Add(msg.Entity!));
    }
}

/// <summary>
/// Adds several entities. All objects are created before any of them shows its state, because a state may refer to other objects.
/// </summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_LIST_APPEAR)]
public sealed class MsgGameEntityListAppear : MsgGameBase<EntityListAppearMsg>
{
    protected override void DoMessage(EntityListAppearMsg msg)
    {
        var added = new List<GameEntity>();
        foreach (var entity in msg.EntityList)
        {
            // BeginAdd registers the entity at once, so if a list contains id 7 twice, the second
            // one is refused and isn't finished twice below.
            if (!EntityLifecycle.IsNew(entity, "MsgGameCreate")) continue;
            EntityLifecycle.PlayAppear(EntityLifecycle.BeginAdd(entity!));
            added.Add(entity!);
        }
        foreach (var entity in added) EntityLifecycle.EndAdd(entity);
    }
}

/// <summary>Adds the local player's character when it is chosen during the match.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ME_CHARACTER_CREATE)]
public sealed class MsgMeCharacterCreate : MsgGameBase<EntityAppearMsg>
{
    protected override void DoMessage(EntityAppearMsg msg)
    {
        if (!EntityLifecycle.IsNew(msg.Entity, "MsgGameCreate")) return;
        var me = MeManager.Instance;
        var entity = msg.Entity!;
        // CharacterEntity is set before BeginAdd raises its event and creates the object, and
        // MyCharacter before FireAddEntity, so listeners can already recognise the local player's
        // character. EndAdd isn't called because MyCharacter is set between its two steps. Either
        // property becomes null if the type doesn't match.
        me.CharacterEntity = entity as CharacterEntity;
        var obj = EntityLifecycle.BeginAdd(entity);
        entity.Apply();
        me.MyCharacter = obj as MyCharacter;
        Game.FireAddEntity(entity);
        EntityLifecycle.PlayAppear(obj);
    }
}

/// <summary>Makes a weapon spawn point wait for its next weapon.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_SPAWN_PREPARE)]
public sealed class MsgEntitySpawnPrepare : MsgGameBase<EntitySpawnPrepareMsg>
{
    protected override void DoMessage(EntitySpawnPrepareMsg msg) =>
        Objects.Find<WeaponSpawnObject>(msg.SpawnEntityId)?.StartWait();
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_SPAWN)]
public sealed class MsgEntitySpawn : MsgGameBase<EntitySpawnMsg>
{
    protected override void DoMessage(EntitySpawnMsg msg)
    {
        // A duplicate also leaves the spawn point untouched. Otherwise the point is told only
        // after the entity is in the match.
        if (!EntityLifecycle.IsNew(msg.Entity, nameof(MsgEntitySpawn))) return;
        EntityLifecycle.PlayAppear(EntityLifecycle.Add(msg.Entity!));
        Objects.Find<WeaponSpawnObject>(msg.SpawnEntityId)?.Spawn();
    }
}

/// <summary>
/// Adds entities that another entity has dropped. Weapons appear at their final position. Everything else moves there from the source.
/// </summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DROP_ENTITY)]
public sealed class MsgDropEntity : MsgGameBase<DropEntityMsg>
{
    protected override void DoMessage(DropEntityMsg msg)
    {
        var source = Objects.GetObject(msg.SourceEntityId);
        foreach (var entity in msg.EntityList)
        {
            if (!EntityLifecycle.IsNew(entity, nameof(MsgDropEntity))) continue;
            var dropped = EntityLifecycle.Add(entity!);
            // An entity whose class has no template has no object to move. If the source has no
            // object, Play receives null for it.
            if (dropped is not (null or Weapon)) DropEffect.Play(dropped.Obj, source?.Obj, entity!.Pos, entity.Rot);
        }
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_DISAPPEAR)]
public sealed class MsgGameEntityDisappear : MsgGameBase<EntityDisappearMsg>
{
    protected override void DoMessage(EntityDisappearMsg msg)
    {
        if (!Game.HasEntity(msg.EntityId))
        {
            LogUtils.Error($"MsgGameDestroy entity not exist, id: {msg.EntityId}");
            return;
        }
        EntityLifecycle.Remove(msg.EntityId, msg.Immediate);
        // Raised once the entity has left the match, whereas Remove raises FireRemoveEntity while
        // it is still there. The list handler below raises only the latter.
        Game.FireAfterRemoveEntity(msg.EntityId);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_LIST_DISAPPEAR)]
public sealed class MsgEntityListDisappear : MsgGameBase<EntityListDisappearMsg>
{
    protected override void DoMessage(EntityListDisappearMsg msg)
    {
        // Unknown ids are passed over without a log entry, so an id that occurs twice does no
        // harm.
        foreach (var id in msg.IdList)
            if (Game.HasEntity(id)) EntityLifecycle.Remove(id, msg.Immediate);
    }
}

/// <summary>Replaces the state of entities with the server's records.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_RESET)]
public sealed class MsgEntityListReset : MsgGameBase<EntityListMsg>
{
    protected override void DoMessage(EntityListMsg msg)
    {
        using var writer = new MyBinaryWriter();
        foreach (var update in msg.EntityList)
        {
            if (update == null) continue;
            var existing = Game.GetEntity(update.Id);
            // A missing entity yields null, which also differs from the update's type, so one test
            // covers both problems. The types must be identical because one entity's bytes are
            // read back by the other.
            if (existing?.GetType() != update.GetType())
            {
                var problem = existing == null ? "not exist" : $"is a {existing.GetType().Name}";
                LogUtils.Error($"{nameof(MsgEntityListReset)} origin entity {problem}, classid: {update.Info.ClassId}");
                continue;
            }
            writer.Clear();
            update.Serialize(writer);
            // Copying through bytes overwrites the existing instance instead of replacing it, so
            // whoever holds a reference to it sees the new state. ToArray gives the reader its own
            // bytes, since the writer is cleared and reused for the next entity.
            existing.DeSerialize(new MyBinaryReader(writer.WrittenSpan.ToArray()));
            existing.Apply();
        }
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_FIX_POS)]
public sealed class MsgFixPos : MsgGameBase<FixPosMsg>
{
    protected override void DoMessage(FixPosMsg msg) => Objects.GetObject(msg.EntityId)?.SetPosition(msg.Pos);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_FIX_POS_ROT)]
public sealed class MsgFixPosRot : MsgGameBase<FixPosRotMsg>
{
    protected override void DoMessage(FixPosRotMsg msg)
    {
        // Without an object, the correction is dropped silently.
        if (Objects.GetObject(msg.EntityId) is not { } obj) return;
        obj.SetPosition(msg.Pos);
        obj.Obj.Rotation = msg.Rot;
    }
}

/// <summary>Shows where the characters are on the server, for debugging.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DEBUG_POS_DICT)]
public sealed class MsgPosDict : MsgGameBase<PosDictMsg>
{
    protected override void DoMessage(PosDictMsg msg) => MyGame.Instance?.UpdateDebugCharacterPos(msg.PosDict);
}

/// <summary>Announces whether a player's character is controlled by a robot or by the player.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_CHARACTER_AI_STATE_UPDATE)]
public sealed class MsgGameCharacterAIStateUpdate : MsgGameBase<CharacterAIStateUpdateMsg>
{
    protected override void DoMessage(CharacterAIStateUpdateMsg msg)
    {
        if (Objects.Find<MyCharacter>(msg.CharacterId) is { } character) character.FireAIStateUpdated(msg.IsAI);
        else LogUtils.Error($"{nameof(MsgGameCharacterAIStateUpdate)} character not exist, id: {msg.CharacterId}");
    }
}
