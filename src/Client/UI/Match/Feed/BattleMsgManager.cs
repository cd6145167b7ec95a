using Common;
using Engine;

namespace Client;

/// <summary>
/// Tells in words what happens in a match: streaks and their ends in the line for all, one's own part in a knock-out in the column of one's
/// own.
/// </summary>
[StartOrder(HudOrder.Feed)]
public sealed class BattleMsgManager : GameUIBase
{
    /// <summary>The shortest streak that is told, and how many lengths have words of their own.</summary>
    const int MinStreak = 3, StreakTextCount = 6;

    /// <summary>Gets what makes the text when its turn comes, or none if there is nothing to tell any more, and how urgent it is.</summary>
    public event Action<Func<string?>, int>? OnShowMsg;
    public event Action<string>? OnShowMeMsg;

    /// <summary>Gets whether it was revenge, whether the other one was big, and how long the own character's streak is.</summary>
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

    public void ShowMsg(string text, int priority = 0) => ShowMsg(() => text, priority);
    public void ShowMsg(Func<string?> text, int priority = 0) => OnShowMsg?.Invoke(text, priority);
    public void ShowMeMsg(string text) => OnShowMeMsg?.Invoke(text);
    public void ShowBattleEffect(bool revenge, bool killBig, int killCount) => OnShowBattleEffect?.Invoke(revenge, killBig, killCount);

    void Instance_OnGamePlayerAdd(GamePlayerInfo player)
    {
        var name = Coloured(DisplayName.Of(player.Name), player.Faction);
        ShowMeMsg(string.Format(Translate("msg_enter_game"), name));
    }

    void MyEventManager_OnKillContribute(int characterId, bool isKiller, float hp, bool revenge, bool killBig, int killCount)
    {
        if (MeManager.MainGame?.Find<CharacterEntity>(characterId) is not { } victim || victim == MeManager.MainCharacterEntity) return;
        var percent = Math.Min(100, (int)(hp * 100));
        ShowMeMsg(string.Format(Translate(isKiller ? "msg_kill" : "msg_help"), Name(victim), percent));
        if (isKiller) ShowBattleEffect(revenge, killBig, killCount);
    }

    void Game_OnGameDataUpdated(CharacterGameData before, CharacterGameData now)
    {
        if (now.OnceKillCount == before.OnceKillCount || Character(now.CharacterId) is not { } character) return;
        if (now.OnceKillCount > before.OnceKillCount) ShowStreak(character, now.OnceKillCount);
        else if (Character(now.LastKillerId) is { } killer) ShowStreakEnd(character, before.OnceKillCount, killer);
    }

    void ShowStreak(CharacterEntity character, int streak)
    {
        if (GetStreakText(streak) is { } words) ShowMsg(string.Format(words, Name(character)));
    }

    void ShowStreakEnd(CharacterEntity character, int streak, CharacterEntity killer)
    {
        if (GetStreakText(streak, isOver: true) is not { } words) return;
        var victim = killer == character ? Coloured(Translate("msg_myself"), character.Faction) : Name(character);
        ShowMsg(string.Format(words, Name(killer), victim));
    }

    /// <summary>Streaks beyond the longest have its words, too; those that are too short have none.</summary>
    static string? GetStreakText(int streak, bool isOver = false)
    {
        if (streak < MinStreak) return null;
        var number = Math.Min(streak - MinStreak + 1, StreakTextCount);
        return Translate($"msg_kill_{(isOver ? number + StreakTextCount : number)}");
    }

    static CharacterEntity? Character(int id) => MeManager.MainGame?.Find<CharacterEntity>(id);
    static string Translate([TextKey] string key) => LanguageManager.Instance.GetText(key);
    static string Name(CharacterEntity character) => Coloured(DisplayName.Of(character), character.Faction);
    static string Coloured(string text, int faction) => UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(faction), text);
}
