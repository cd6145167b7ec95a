/*
 * Sends the player's emotes, poses, sprays and voice messages to the match server, with errors
 * only logged. Emotes and poses also pass a local step that reports their id to the player's
 * record through NotifyCommonEmoji, which is skipped if there is no record. Sprays and voice
 * messages have no such step.
 */
using Common;

namespace Client;

// Emotes, poses, sprays and voice messages. Recently used emotes and poses come first in the player's list.

public static class OperEmotion
{
    public static void DoOperation(int emotionId, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_EMOTION,
            new EmotionRequest { EmotionId = emotionId }, ErrorHandling.Log, callback,
            _ => MeManager.MainPlayer?.NotifyCommonEmoji(emotionId));
}

public static class OperExtraAnimation
{
    /// <summary>
    /// Only the animation id goes into the list shared with emotes; the action id is just sent.
    /// </summary>
    public static void DoOperation(int actionId, int animationId, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_EXTRA_ANIMATION,
            new ExtraAnimationRequest { ActionId = actionId, AnimationId = animationId }, ErrorHandling.Log, callback,
            _ => MeManager.MainPlayer?.NotifyCommonEmoji(animationId));
}

public static class OperSpray
{
    /// <summary>
    /// Sends the URL along with the id, both as the caller gives them.
    /// </summary>
    public static void DoOperation(int sprayId, string url, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_SPRAY, new SprayRequest { SprayId = sprayId, SprayURL = url }, ErrorHandling.Log, callback);
}

public static class OperVoiceMsg
{
    public static void DoOperation(VoiceMsgType type, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_VOICE_MSG, new VoiceMsgRequest { MsgType = type }, ErrorHandling.Log, callback);
}
