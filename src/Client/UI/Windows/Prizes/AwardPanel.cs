using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The rewards of a match: experience with the levels gained, coins by reason, and medals. The panel is part of every result screen. All
/// delays are in seconds and start at the same moment.
/// </summary>
public sealed class AwardPanel : Component
{
    public Text? myNameText;

    public SceneObject? myExpObj;
    public float myExpDelay, myExpFillDelay = 2, myExpFillTime = 1, myExpEffectDelay = 2;

    /// <summary>The progress to the next level. Without this slider, nothing is animated.</summary>
    public Slider? myExpSlider;
    public Text myAwardExpText, myLevelText;
    public SceneObject? myExpEffect;

    /// <summary>Parent and template of the rows for coins, one for each reason. The template has an <see cref="AwardMoneyItem"/>.</summary>
    public SceneObject myMoneySlot, myMoneyPrefab;
    public float myMoneyStartTime, myMoneyInterval;

    public SceneObject[] myMedals = [], myMedalEffects = [];
    public float[] myMedalDelays = [], myMedalEffectDelays = [];
    public UISound? myMedalSound;

    /// <summary>Explains why the player gets no medals.</summary>
    public MultiLanguageText? myMedalWords;

    public Button? myCloseBtn;
    public float myCloseBtnDelay;
    public FreeSizeBase? myFreeSize;

    Dictionary<PlayerItemType, int> myDict = [];
    Dictionary<MoneyReason, int>? myMoneyReason;
    bool myInited;

    public int PreExp { get; private set; }
    public int PostExp { get; private set; }

    /// <param name="dict">The received items, which the player's data already includes.</param>
    /// <param name="moneyReason">The coins for each reason, or null if the reasons aren't known.</param>
    public void Init(Dictionary<PlayerItemType, int> dict, Dictionary<MoneyReason, int>? moneyReason)
    {
        (myDict, myMoneyReason) = (dict, moneyReason);
        myInited = true;
        var player = MeManager.MainPlayer!;
        myNameText?.Content = DisplayName.Of(player.Name);
        if (myExpSlider != null)
        {
            var gained = dict.GetValueOrDefault(PlayerItemType.Exp);
            myAwardExpText.Content = Int2String(gained);
            (PreExp, PostExp) = (player.Exp - gained, player.Exp);
            ShowExp(PreExp);
        }
        if (this.IsEnabledInTree()) Play();
        myFreeSize?.ResizeTree();
    }

    public static string Int2String(int i) => i > 0 ? $"+{i}" : $"{i}";

    protected override void WhenCreated()
    {
        myCloseBtn?.Clicked += Close;
    }

    protected override void WhenEnabled()
    {
        if (myInited) Play();
    }

    void Play()
    {
        if (myExpSlider == null) return;
        // Reset the panel, because it may have been shown before.
        this.StopRoutines();
        foreach (var row in myMoneySlot.Children.ToArray()) row.DestroyNow();
        foreach (var obj in (SceneObject?[])[myExpObj, myExpEffect, .. myMedals, .. myMedalEffects, myCloseBtn?.Obj])
            obj?.Active = false;

        if (myExpObj != null) this.After(myExpDelay, () => myExpObj.Active = true);
        Run(FillExp());
        if (myExpEffect != null) this.After(myExpEffectDelay, () => myExpEffect.Active = true);
        var money = myDict.GetValueOrDefault(PlayerItemType.Money);
        if (money != 0) Run(ShowMoney(money));
        var medals = myDict.GetValueOrDefault(PlayerItemType.Medal);
        for (var i = 0; i < Math.Min(medals, myMedals.Length); i++) ShowMedal(i);
        if (medals == 0 && myDict.ContainsKey(PlayerItemType.Medal))
            myMedalWords?.Show(MeManager.MainPlayer!.Chest > 0 ? "result_medals_full" : "result_medals_none");
        if (myCloseBtn != null) this.After(myCloseBtnDelay, () => myCloseBtn.Obj.Active = true);
    }

    IEnumerator FillExp()
    {
        yield return Wait.Seconds(myExpFillDelay);
        for (var t = 0f; t <= myExpFillTime;)
        {
            t += Time.Delta;
            ShowExp((int)(PreExp + (PostExp - PreExp) * MathF.Min(1, t / myExpFillTime)));
            yield return null;
        }
    }

    /// <summary>
    /// Shows the level for an amount of experience, and the progress within it. At the last level the bar is nearly empty.
    /// </summary>
    void ShowExp(int exp)
    {
        var levels = PlayerLevelManager.Instance;
        var level = levels.CalcLevelByExp(exp);
        myLevelText.Content = $"{level}";
        (myExpSlider!.Min, myExpSlider.Max) = (levels.GetLevelExp(level), levels.GetLevelExp(level + 1));
        myExpSlider.Value = exp;
    }

    IEnumerator ShowMoney(int money)
    {
        yield return Wait.Seconds(myMoneyStartTime);
        var reasons = myMoneyReason is { Count: > 0 } known ? known : new() { [MoneyReason.Win] = money };
        foreach (var (reason, amount) in reasons)
        {
            myMoneyPrefab.Copy<AwardMoneyItem>(myMoneySlot).Init(reason, amount);
            yield return Wait.Seconds(myMoneyInterval);
        }
    }

    void ShowMedal(int i)
    {
        this.After(myMedalDelays[i], () => myMedals[i].Active = true);
        if (i >= myMedalEffects.Length) return;
        this.After(myMedalEffectDelays[i], () =>
        {
            myMedalEffects[i].Active = true;
            myMedalSound?.Play();
        });
    }

    void Close()
    {
        var scenes = MySceneManager.Instance;
        if (scenes.CurrentScene == scenes.myLobbyScene) WindowManager.Instance.Close(Obj);
        else LobbyManager.Instance.ReturnToLobby();
    }
}

/// <summary>An amount of coins and the reason for it.</summary>
public sealed class AwardMoneyItem : Component
{
    public Text myMoneyText;
    public Text? myReasonText;

    public void Init(MoneyReason reason, int val)
    {
        myReasonText?.Content = LanguageManager.Instance.GetEnumName(reason);
        myMoneyText.Content = $"{val}";
    }
}
