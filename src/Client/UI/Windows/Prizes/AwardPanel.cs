using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Tells what a match has brought: experience with the levels that it fills, coins for each reason, medals. It is a part of every result
/// screen. All delays are seconds and count from the same moment.
/// </summary>
public sealed class AwardPanel : Component
{
    public Text? myNameText;

    public SceneObject? myExpObj;
    public float myExpDelay, myExpFillDelay = 2, myExpFillTime = 1, myExpEffectDelay = 2;

    /// <summary>Shows the way from one level to the next. Without it nothing is played.</summary>
    public Slider? myExpSlider;
    public Text myAwardExpText, myLevelText;
    public SceneObject? myExpEffect;

    /// <summary>A line for each reason, made from a template with an <see cref="AwardMoneyItem"/>.</summary>
    public SceneObject myMoneySlot, myMoneyPrefab;
    public float myMoneyStartTime, myMoneyInterval;

    /// <summary>
    /// The places for medals, and what marks that one arrives. If there are more medals than places, the words below count them; if his
    /// chests have no room for any, they say so.
    /// </summary>
    public SceneObject[] myMedals = [], myMedalEffects = [];
    public float[] myMedalDelays = [], myMedalEffectDelays = [];
    public UISound? myMedalSound;
    public MultiLanguageText? myMedalWords;

    public Button? myCloseBtn;
    public float myCloseBtnDelay;
    public FreeSizeBase? myFreeSize;

    Dictionary<PlayerItemType, int> myDict = [];
    Dictionary<MoneyReason, int>? myMoneyReason;
    bool myInited;

    public int PreExp { get; private set; }
    public int PostExp { get; private set; }

    /// <param name="dict">What the player has got. It is in his record already.</param>
    /// <param name="moneyReason">What for he has got the coins; none when it is not known.</param>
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
        // Shown again it begins anew.
        this.StopRoutines();
        foreach (var line in myMoneySlot.Children.ToArray()) line.DestroyNow();
        foreach (var shown in (SceneObject?[])[myExpObj, myExpEffect, .. myMedals, .. myMedalEffects, myCloseBtn?.Obj])
            shown?.Active = false;

        if (myExpObj != null) this.After(myExpDelay, () => myExpObj.Active = true);
        Run(FillExp());
        if (myExpEffect != null) this.After(myExpEffectDelay, () => myExpEffect.Active = true);
        var money = myDict.GetValueOrDefault(PlayerItemType.Money);
        if (money != 0) Run(ShowMoney(money));
        var medals = myDict.GetValueOrDefault(PlayerItemType.Medal);
        for (var i = 0; i < Math.Min(medals, myMedals.Length); i++) ShowMedal(i);
        if (medals > myMedals.Length) myMedalWords?.Show("result_medals_many", medals);
        else if (medals == 0 && myDict.ContainsKey(PlayerItemType.Medal))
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

    /// <summary>With each level that is crossed the bar begins anew; at the last one it is full.</summary>
    void ShowExp(int exp)
    {
        var levels = PlayerLevelManager.Instance;
        var level = levels.CalcLevelByExp(exp);
        myLevelText.Content = $"{level}";
        var isLast = level == levels.MaxLevel;
        (myExpSlider!.Min, myExpSlider.Max) = isLast ? (exp - 1, exp) : (levels.GetLevelExp(level), levels.GetLevelExp(level + 1));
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

/// <summary>Coins, and what for.</summary>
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
