using Common;
using Engine;

namespace Client;

public delegate void ActionOnKillContribute(int characterId, bool isKiller, float hp, bool revenge, bool killBig, int killCount);

public delegate void ActionOnSpeekEmoji(
    SceneObject go, Sprite? emoji, string msg, float skipTime, float disappearTime, Action? destroyCallback);

/// <summary>Global events for components that don't reference each other. Each event has a method that raises it.</summary>
public static partial class MyEventManager
{
    // ---- login, scenes, entering and leaving matches

    /// <summary>
    /// Raised when the player server has sent the player's record. The argument tells whether the client should enter the lobby.
    /// </summary>
    public static event Action<bool>? OnPlayerConnect;
    public static void FirePlayerConnect(bool enterLobby) => OnPlayerConnect?.Invoke(enterLobby);

    /// <summary>Raised with the mode of a match that is still running for the player.</summary>
    public static event Action<int>? OnReEnterGame;
    public static void FireReEnterGame(int classId) => OnReEnterGame?.Invoke(classId);

    public static event Action? OnEnterGame;
    public static void FireEnterGame() => OnEnterGame?.Invoke();

    public static event Action? OnEnterGameFailed;
    public static void FireEnterGameFailed() => OnEnterGameFailed?.Invoke();

    public static event Action? OnSplashShow;
    public static void FireSplashShow() => OnSplashShow?.Invoke();

    /// <summary>Raised when the account has logged in elsewhere.</summary>
    public static event Action? OnLoginReplace;
    public static void FireLoginReplace() => OnLoginReplace?.Invoke();

    public static event Action? OnPlayerKickout;
    public static void FirePlayerKickout() => OnPlayerKickout?.Invoke();

    public static event Action? OnGameDestroy;
    public static void FireGameDestroy() => OnGameDestroy?.Invoke();

    public static event Action? OnGameKickout;
    public static void FireGameKickout() => OnGameKickout?.Invoke();

    public static event Action? OnExitAfterGameEnd;
    public static void FireExitAfterGameEnd() => OnExitAfterGameEnd?.Invoke();

    // ---- requests

    /// <summary>Raised before a request is sent that the player has to wait for.</summary>
    public static event Action<int>? OnRpc;
    public static void FireRpc(int reqType) => OnRpc?.Invoke(reqType);

    public static event Action<int>? OnRpcResponse;
    public static void FireRpcResponse(int reqType) => OnRpcResponse?.Invoke(reqType);

    /// <summary>Raised with the response time of the game server, in milliseconds.</summary>
    public static event Action<long>? OnPing;
    public static void FirePing(long delay) => OnPing?.Invoke(delay);

    // ---- characters, skills and their UI

    public static event ActionOnKillContribute? OnKillContribute;
    public static void FireKillContribute(int characterId, bool isKiller, float hp, bool revenge, bool killBig, int killCount) =>
        OnKillContribute?.Invoke(characterId, isKiller, hp, revenge, killBig, killCount);

    public static event Action<MyCharacter, int>? OnEmotion;
    public static void FireEmotion(MyCharacter character, int emotionId) => OnEmotion?.Invoke(character, emotionId);

    public static event Action<MyCharacter, int>? OnExtraAnimation;
    public static void FireExtraAnimation(MyCharacter character, int animationId) => OnExtraAnimation?.Invoke(character, animationId);

    /// <summary>Raised with the character, the id of the spray and the name of its image.</summary>
    public static event Action<MyCharacter, int, string>? OnSpray;
    public static void FireSpray(MyCharacter character, int sprayId, string url) => OnSpray?.Invoke(character, sprayId, url);

    public static event Action<MyCharacter, VoiceMsgType>? OnVoiceMsgReceived;
    public static void FireVoiceMsgReceived(MyCharacter character, VoiceMsgType type) => OnVoiceMsgReceived?.Invoke(character, type);

    /// <summary>Raised when a toy in the lobby is clicked.</summary>
    public static event Action<MyCharacter>? OnClickCharacter;
    public static void FireClickCharacter(MyCharacter character) => OnClickCharacter?.Invoke(character);

    public static event Action<SceneObject, string, float>? OnSpeek;
    public static void FireSpeek(SceneObject go, string msg, float disappearTime) => OnSpeek?.Invoke(go, msg, disappearTime);

    public static event ActionOnSpeekEmoji? OnSpeekEmoji;
    public static void FireSpeekEmoji(
        SceneObject go, Sprite? emoji, string msg, float skipTime, float disappearTime, Action? destroyCallback) =>
        OnSpeekEmoji?.Invoke(go, emoji, msg, skipTime, disappearTime, destroyCallback);

    public static event Action<SceneObject, string, string>? OnDebugTag;
    public static void FireDebugTag(SceneObject go, string tag, string msg) => OnDebugTag?.Invoke(go, tag, msg);

    public static event Action<string>? OnShowActionBtn;
    public static void FireShowActionBtn(string text) => OnShowActionBtn?.Invoke(text);

    public static event Action? OnHideActionBtn;
    public static void FireHideActionBtn() => OnHideActionBtn?.Invoke();

    public static event Action<int>? OnDoCharacterSkillFailed;
    public static void FireDoCharacterSkillFailed(int err) => OnDoCharacterSkillFailed?.Invoke(err);

    // ---- initialisation

    public static event Action? OnWindowManagerReady;
    public static void FireWindowManagerReady() => OnWindowManagerReady?.Invoke();

    public static event Action? OnLobbyUIInited;
    public static void FireLobbyUIInited() => OnLobbyUIInited?.Invoke();

    public static event Action? OnGameUIInited;
    public static void FireGameUIInited() => OnGameUIInited?.Invoke();
}
