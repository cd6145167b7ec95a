using Common;
using Engine;

namespace Client;

/// <summary>
/// Announces the events of a match as text. Streaks and their ends appear in the shared message line, the player's part in a knock-out
/// among the player's own messages.
/// </summary>
[StartOrder(HudOrder.Feed)]
public sealed class BattleMsgManager : GameUIBase
{
    const int MinStreak = 3, StreakTextCount = 6;

    /// <summary>The int is the priority.</summary>
    public event Action<string, int>? OnShowMsg;
    public event Action<string>? OnShowMeMsg;

    /// <summary>
    /// The arguments are whether the knock-out was revenge, whether the opponent was big, and the length of the player's streak.
    /// </summary>
    public event Action<bool, bool, int>? OnShowBattleEffect;

    public static BattleMsgManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void Init()
    {
        base.Init();
        var recorder = MeManager.MainGame!.GetPart<PlayerKillRecorder>();
        if (recorder != null) this.Listen(recorder, nameof(recorder.OnGameDataUpdated), Game_OnGameDataUpdated);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnKillContribute), MyEventManager_OnKillContribute);
        this.Listen(MeManager.Instance, nameof(MeManager.OnGamePlayerAdd), Instance_OnGamePlayerAdd);
    }

    public void ShowMsg(string text, int priority = 0) => OnShowMsg?.Invoke(text, priority);
    public void ShowMeMsg(string text) => OnShowMeMsg?.Invoke(text);
    public void ShowBattleEffect(bool revenge, bool killBig, int killCount) => OnShowBattleEffect?.Invoke(revenge, killBig, killCount);

    void Instance_OnGamePlayerAdd(GamePlayerInfo player)
    {
        var name = AddTeamColour(DisplayName.Of(player.Name), player.Faction);
        ShowMeMsg(string.Format(Translate("msg_enter_game"), name));
    }

    void MyEventManager_OnKillContribute(int characterId, bool isKiller, float hp, bool revenge, bool killBig, int killCount)
    {
        if (MeManager.MainGame?.Find<CharacterEntity>(characterId) is not { } victim || victim == MeManager.MainCharacterEntity) return;
        var percent = Math.Min(100, (int)(hp * 100));
        ShowMeMsg(string.Format(Translate(isKiller ? "msg_kill" : "msg_help"), Name(victim), percent));
        if (isKiller) ShowBattleEffect(revenge, killBig, killCount);
    }

    void Game_OnGameDataUpdated(CharacterGameData oldData, CharacterGameData newData)
    {
        if (newData.OnceKillCount == oldData.OnceKillCount || FindCharacter(newData.CharacterId) is not { } character) return;
        if (newData.OnceKillCount > oldData.OnceKillCount) ShowStreak(character, newData.OnceKillCount);
        else if (FindCharacter(newData.LastKillerId) is { } killer) ShowStreakEnd(character, oldData.OnceKillCount, killer);
    }

    void ShowStreak(CharacterEntity character, int streak)
    {
        if (GetStreakText(streak) is { } format) ShowMsg(string.Format(format, Name(character)));
    }

    void ShowStreakEnd(CharacterEntity character, int streak, CharacterEntity killer)
    {
        if (GetStreakText(streak, hasEnded: true) is not { } format) return;
        var victim = killer == character ? AddTeamColour(Translate("msg_myself"), character.Faction) : Name(character);
        ShowMsg(string.Format(format, Name(killer), victim));
    }

    /// <summary>Returns the text for a streak, or null if it is too short. The longest streaks share a text.</summary>
    static string? GetStreakText(int streak, bool hasEnded = false)
    {
        if (streak < MinStreak) return null;
        var number = Math.Min(streak - MinStreak + 1, StreakTextCount);
        return Translate($"msg_kill_{(hasEnded ? number + StreakTextCount : number)}");
    }

    static CharacterEntity? FindCharacter(int id) => MeManager.MainGame?.Find<CharacterEntity>(id);
    static string Translate([TextKey] string key) => LanguageManager.Instance.GetText(key);
    static string Name(CharacterEntity character) => AddTeamColour(DisplayName.Of(character), character.Faction);
    static string AddTeamColour(string text, int faction) => UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(faction), text);
}
