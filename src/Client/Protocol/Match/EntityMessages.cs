using Common;
using KeelNetClient;

namespace Client;

// What is in the match and where.

/// <summary>What the match begins with. The scene shows it later.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_ADD)]
public static class MsgGameEntityAdd
{
    public static void OnMessage(NetMessage message)
    {
        var list = (EntityListAppearMsg)message.data!;
        if (list.NowTime != 0) TimeManager.Instance.HandleServerTime(list.NowTime, reset: false);
        else LogUtils.Error("MsgGameEntityAdd now time == 0");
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

/// <summary>Several things appear together: each is there before any of them shows its state, which may concern the others.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_LIST_APPEAR)]
public sealed class MsgGameEntityListAppear : MsgGameBase<EntityListAppearMsg>
{
    protected override void DoMessage(EntityListAppearMsg msg)
    {
        var added = new List<GameEntity>();
        foreach (var entity in msg.EntityList)
        {
            if (!EntityLifecycle.IsNew(entity, "MsgGameCreate")) continue;
            EntityLifecycle.PlayAppear(EntityLifecycle.Enter(entity!));
            added.Add(entity!);
        }
        foreach (var entity in added) EntityLifecycle.Finish(entity);
    }
}

/// <summary>The own character comes only now, because its player has chosen it during the match.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ME_CHARACTER_CREATE)]
public sealed class MsgMeCharacterCreate : MsgGameBase<EntityAppearMsg>
{
    protected override void DoMessage(EntityAppearMsg msg)
    {
        if (!EntityLifecycle.IsNew(msg.Entity, "MsgGameCreate")) return;
        var me = MeManager.Instance;
        var entity = msg.Entity!;
        me.CharacterEntity = entity as CharacterEntity;
        var obj = EntityLifecycle.Enter(entity);
        entity.Apply();
        me.MyCharacter = obj as MyCharacter;
        Game.FireAddEntity(entity);
        EntityLifecycle.PlayAppear(obj);
    }
}

/// <summary>A place where weapons appear begins to prepare the next one.</summary>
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
        if (!EntityLifecycle.IsNew(msg.Entity, nameof(MsgEntitySpawn))) return;
        EntityLifecycle.PlayAppear(EntityLifecycle.Add(msg.Entity!));
        Objects.Find<WeaponSpawnObject>(msg.SpawnEntityId)?.Spawn();
    }
}

/// <summary>Something drops things. A weapon lies where its record says; the others get there from where they were dropped.</summary>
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
        Game.FireAfterRemoveEntity(msg.EntityId);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_LIST_DISAPPEAR)]
public sealed class MsgEntityListDisappear : MsgGameBase<EntityListDisappearMsg>
{
    protected override void DoMessage(EntityListDisappearMsg msg)
    {
        foreach (var id in msg.IdList)
            if (Game.HasEntity(id)) EntityLifecycle.Remove(id, msg.Immediate);
    }
}

/// <summary>Things are as these records say, whatever the client made of them.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ENTITY_RESET)]
public sealed class MsgEntityListReset : MsgGameBase<EntityListMsg>
{
    protected override void DoMessage(EntityListMsg msg)
    {
        using var writer = new MyBinaryWriter();
        foreach (var fresh in msg.EntityList)
        {
            if (fresh == null) continue;
            var live = Game.GetEntity(fresh.Id);
            if (live?.GetType() != fresh.GetType())
            {
                var mistake = live == null ? "not exist" : $"is a {live.GetType().Name}";
                LogUtils.Error($"{nameof(MsgEntityListReset)} origin entity {mistake}, classid: {fresh.Info.ClassId}");
                continue;
            }
            writer.Clear();
            fresh.Serialize(writer);
            live.DeSerialize(new MyBinaryReader(writer.WrittenSpan.ToArray()));
            live.Apply();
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
        if (Objects.GetObject(msg.EntityId) is not { } obj) return;
        obj.SetPosition(msg.Pos);
        obj.Obj.Rotation = msg.Rot;
    }
}

/// <summary>Where the server sees the characters, to compare.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DEBUG_POS_DICT)]
public sealed class MsgPosDict : MsgGameBase<PosDictMsg>
{
    protected override void DoMessage(PosDictMsg msg) => MyGame.Instance?.UpdateDebugCharacterPos(msg.PosDict);
}

/// <summary>A robot steers a person's character from now on, or he does so himself again.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_CHARACTER_AI_STATE_UPDATE)]
public sealed class MsgGameCharacterAIStateUpdate : MsgGameBase<CharacterAIStateUpdateMsg>
{
    protected override void DoMessage(CharacterAIStateUpdateMsg msg)
    {
        if (Objects.Find<MyCharacter>(msg.CharacterId) is { } character) character.FireAIStateUpdated(msg.IsAI);
        else LogUtils.Error($"{nameof(MsgGameCharacterAIStateUpdate)} character not exist, id: {msg.CharacterId}");
    }
}
