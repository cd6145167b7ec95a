/*
 * Turns signals from the server into events of MyEventManager, which other code can show without
 * knowing the messages. Handlers of a character's signals derive from MsgSignal and resolve the id
 * with FindCharacter; the event gets the character or its scene object. If the character is
 * missing, the signal is dropped, silently except for speech. The two handlers for the action
 * button concern no character: they store or clear the offered action on MyGame and then raise
 * their event.
 */
using Common;

namespace Client;

// Emotes, sprays, speech and other signals. Each message raises one event, unless its character doesn't exist.

/// <summary>Base class for handlers of a character's signals.</summary>
public abstract class MsgSignal<T> : MsgGameBase<T> where T : GameMessageData
{
    /// <summary>
    /// Gives null both when there is no object manager and when it has no such character, so
    /// callers need just one check.
    /// </summary>
    protected static MyCharacter? FindCharacter(int id) => GameObjectManager.Instance?.Find<MyCharacter>(id);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_EMOTION)]
public sealed class MsgEmotion : MsgSignal<EmotionMsg>
{
    protected override void DoMessage(EmotionMsg msg)
    {
        if (FindCharacter(msg.CharacterId) is { } character) MyEventManager.FireEmotion(character, msg.EmotionId);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_EXTRA_ANIMATION)]
public sealed class MsgExtraAnimation : MsgSignal<ExtraAnimationMsg>
{
    /// <summary>
    /// Dropping the signal is enough when the character is missing: nothing is stored, so a
    /// character that appears later won't catch up on it.
    /// </summary>
    protected override void DoMessage(ExtraAnimationMsg msg)
    {
        if (FindCharacter(msg.CharacterId) is { } character) MyEventManager.FireExtraAnimation(character, msg.AnimationId);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_VOICE_MSG)]
public sealed class MsgGameVoiceMsg : MsgSignal<GameVoiceMsg>
{
    protected override void DoMessage(GameVoiceMsg msg)
    {
        if (FindCharacter(msg.CharacterId) is { } character) MyEventManager.FireVoiceMsgReceived(character, msg.MsgType);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_SPRAY)]
public sealed class MsgSpray : MsgSignal<SprayMsg>
{
    protected override void DoMessage(SprayMsg msg)
    {
        if (FindCharacter(msg.CharacterId) is { } character) MyEventManager.FireSpray(character, msg.SprayId, msg.URL);
    }
}

/// <summary>Makes a character say a line that the server has sent.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_SPEEK)]
public sealed class MsgSpeek : MsgSignal<SpeekMsg>
{
    /// <summary>
    /// How long the speech stays visible, in seconds. It is passed along with the event, as the
    /// message holds no duration.
    /// </summary>
    const float BubbleSeconds = 2;

    protected override void DoMessage(SpeekMsg msg)
    {
        if (FindCharacter(msg.CharacterId) is { } character) MyEventManager.FireSpeek(character.Obj, msg.Msg, BubbleSeconds);
        else LogUtils.Error($"character not exist while MsgSpeek, id: {msg.CharacterId}");
    }
}

/// <summary>Shows a debug message beside a character.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DEBUG_TAG)]
public sealed class MsgDebugTag : MsgSignal<DebugTagMsg>
{
    /// <summary>
    /// Passes the scene object rather than the character, as speech does, together with the tag and
    /// text exactly as received.
    /// </summary>
    protected override void DoMessage(DebugTagMsg msg)
    {
        if (FindCharacter(msg.CharacterId) is { } character) MyEventManager.FireDebugTag(character.Obj, msg.Tag, msg.Msg);
    }
}

/// <summary>Shows the action button, labelled with the action that is possible here.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_SHOW_ACTION_BTN)]
public sealed class MsgShowActionBtn : MsgGameBase<ActionBtnMsg>
{
    protected override void DoMessage(ActionBtnMsg msg)
    {
        LogUtils.Info($"MsgShowActionBtn, text: {msg.BtnText}");
        // The text from the server is looked up in the language manager first, so both the stored
        // action and the event carry the result of that lookup, while the log shows the raw text.
        var text = LanguageManager.Instance.GetText(msg.BtnText);
        // Stored before the event, so listeners can already read it. Without a MyGame the
        // assignment is skipped, but the event is still raised.
        MyGame.Instance?.OfferedAction = text;
        MyEventManager.FireShowActionBtn(text);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_HIDE_ACTION_BTN)]
public sealed class MsgHideActionBtn : MsgGameBase
{
    protected override void DoMessage(GameMessageData msg)
    {
        // Null means that no action is on offer. It is cleared before the event for the same
        // reason as it is set before the other one.
        MyGame.Instance?.OfferedAction = null;
        MyEventManager.FireHideActionBtn();
    }
}
