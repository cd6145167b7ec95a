using Common;

namespace Client;

// Things to eat, to use and to pick up.

/// <summary>Somebody has touched an item. What that does is worked out here as on the server.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_TOUCH_ITEM)]
public sealed class MsgTouchItem : MsgGameBase<TouchItemMsg>
{
    protected override void DoMessage(TouchItemMsg msg)
    {
        var character = Objects.Find<MyCharacter>(msg.CharacterId);
        var item = Objects.Find<Item>(msg.ItemId);
        if (character == null) LogUtils.Error($"character not exist while MsgTouchItem, id: {msg.CharacterId}");
        else if (item == null) LogUtils.Error($"item not exist while MsgTouchItem, id: {msg.ItemId}");
        else TimeManager.Instance.RunAsOf(msg.NowTime, () => item.Touch(character));
    }
}

/// <summary>The own character could put something into its bag.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_BAG_PICKABLE_ADD)]
public sealed class MsgBagPickableAdd : MsgGameBase<GameIntMsg>
{
    protected override void DoMessage(GameIntMsg msg) => MeManager.MainCharacter!.myPickAgent!.AddPickable(msg.Val);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_BAG_PICKABLE_REMOVE)]
public sealed class MsgBagPickableRemvoe : MsgGameBase<GameIntMsg>
{
    protected override void DoMessage(GameIntMsg msg) => MeManager.MainCharacter!.myPickAgent!.RemovePickable(msg.Val);
}
