using Common;

namespace Client;

// Items that are eaten, used or picked up.

/// <summary>Applies the effect of an item that a character has touched, with the same rules as the server.</summary>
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

/// <summary>Offers an item that the player's character can put into its bag.</summary>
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
