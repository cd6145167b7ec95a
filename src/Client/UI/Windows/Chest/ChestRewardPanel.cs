using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Opens a chest and shows what was in it, one thing after the other. Each tap goes one step on: open, next, next, close. All times are
/// seconds; where lists have a time for each reward, the last one holds for all that follow.
/// </summary>
public sealed class ChestRewardPanel : Component
{
    /// <summary>Before the chest appears, and from then until it can be opened.</summary>
    const float ChestDelay = 0.2f, ChestTime = 0.7f;

    const float ConfettiTime = 3;

    /// <summary>How long a chest with the best of all holds its breath.</summary>
    const float SuspenseSeconds = 0.27f;

    /// <summary>Covers the window. It is off while something moves; then there is no hint to tap either.</summary>
    public Button myBtn;
    public SceneObject? myTapHint;

    public Animator myAnimator;
    public string myWaitAnim = "wait", myOpenAnim = "open";

    public SceneObject myChestPrefab, myChestSlot;
    public List<string> myChestOpenAnims = [];
    public List<int> myChestOpenAnimLayers = [];

    /// <summary>From the tap that opens the chest to the first reward.</summary>
    public float myOpenTime;

    /// <summary>Before each reward shows, and before the next tap counts.</summary>
    public float[] myShowItemDelay = [0], myShowTime = [0];

    /// <summary>Flies round each reward.</summary>
    public SceneObject? myConfetti;

    public float myShowItemEffectDelay = 0.5f;
    public SceneObject? myShowItemEffect;

    /// <summary>What comes with a reward of each quality.</summary>
    public List<RewardQuality> myQualityList = [];
    public List<SceneObject> myEffectPrefabs = [];
    public SceneObject myEffectSlot;

    /// <summary>How each kind of reward is shown: templates with a <see cref="ChestRewardItem"/>.</summary>
    public List<RewardType> myTypeList = [];
    public List<SceneObject> myItemPrefabs = [];
    public SceneObject mySlot;

    /// <summary>Where toys stand. Its animator brings them up by "up".</summary>
    public SceneObject myCharacterSlot;
    public ModelViewer? myViewer;

    public ChestRewardMoney myMoney;

    /// <summary>Holds small pictures of what has come already.</summary>
    public SceneObject? myPastSlot, myPastPrefab;

    readonly List<SceneObject> myPreObjs = [];
    List<ChestRewardData> myRewardList = [];
    SceneObject? myChest;
    int myIndex;

    public static ChestRewardPanel? Instance { get; private set; }

    public static void Popup(IEnumerable<ChestRewardData> rewards) => WindowManager.Open<ChestRewardPanel>().Init([.. rewards]);

    public void Init(List<ChestRewardData> rewardList)
    {
        (myRewardList, myIndex) = (rewardList, 0);
        Clear();
        // Made now, so that it is there at once when the lid springs open.
        CreateReward(rewardList[0]);
        foreach (var obj in myPreObjs) obj.Active = false;
    }

    /// <summary>Puts a toy where rewards stand.</summary>
    public SceneObject? ShowCharacter(int classId)
    {
        if (UIModelManager.Instance?.InstantiateModel(classId)?.Obj is not { } model) return null;
        model.Parent = myCharacterSlot;
        (model.LocalPosition, model.LocalRotation, model.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        myViewer?.Init(model);
        return model;
    }

    protected override void WhenCreated()
    {
        Instance = this;
        myBtn.Clicked += Advance;
    }

    protected override void WhenEnabled()
    {
        myMoney.Obj.Active = false;
        myAnimator.Speed = 1;
        // It still stands as the last chest has left it.
        myAnimator.Play(myWaitAnim);
        SetTapEnabled(false);
        this.After(ChestDelay, () =>
        {
            myChest = myChestPrefab.Copy(myChestSlot);
            this.After(ChestTime, () => SetTapEnabled(true));
        });
    }

    protected override void WhenDisabled()
    {
        myChest?.Destroy();
        Clear();
        foreach (var picture in myPastSlot?.Children.ToArray() ?? []) picture.Destroy();
        myMoney.Obj.Active = false;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void SetTapEnabled(bool tap)
    {
        myBtn.Enabled = tap;
        myTapHint?.Active = tap;
    }

    void Advance()
    {
        SetTapEnabled(false);
        if (myIndex >= myRewardList.Count) WindowManager.Instance.Close(Obj);
        else if (myIndex > 0) Reveal();
        else OpenChest();
    }

    void OpenChest()
    {
        var chest = myChest!.FindInChildren<Animator>()!;
        for (var i = 0; i < myChestOpenAnims.Count; i++) chest.CrossFade(myChestOpenAnims[i], 0, myChestOpenAnimLayers[i]);
        myAnimator.Play(myOpenAnim);
        var isBest = RewardInfo.Find(myRewardList[0].Id)?.Quality == RewardQuality.Gold;
        if (isBest) PauseForSuspense(chest);
        this.After(myOpenTime + (isBest ? SuspenseSeconds : 0), Reveal);
    }

    /// <summary>Just before the lid springs open, the chest stands still for a moment, and with it what the window does to it.</summary>
    void PauseForSuspense(Animator chest) => this.After(myOpenTime * 0.8f, () =>
    {
        chest.Speed = myAnimator.Speed = 0;
        this.After(SuspenseSeconds, () => chest.Speed = myAnimator.Speed = 1);
    });

    void Reveal()
    {
        var reward = myRewardList[myIndex];
        if (myIndex > 0) Clear();
        else if (myShowItemEffect != null) this.After(myShowItemEffectDelay, () => myShowItemEffect.Copy(Obj));
        myMoney.Obj.Active = false;
        // First of all: whatever goes wrong with a reward, the player can go on.
        this.After(GetCurrentDelay(myShowTime), () => SetTapEnabled(true));
        this.After(GetCurrentDelay(myShowItemDelay), () => ShowItem(reward));
        myIndex++;
    }

    /// <summary>What a list of times has for the present reward.</summary>
    float GetCurrentDelay(float[] times) => times[Math.Min(myIndex, times.Length - 1)];

    void ShowItem(ChestRewardData reward)
    {
        if (myPreObjs.Count == 0) CreateReward(reward);
        foreach (var obj in myPreObjs)
        {
            obj.Active = true;
            obj.Get<ChestRewardItem>()?.Show();
        }
        myConfetti?.Copy(myCharacterSlot.Parent).Destroy(ConfettiTime);
        if (myPastSlot != null) myPastPrefab?.Copy<ChestRewardPicture>(myPastSlot).Init(reward);
        if (reward.Agiotage < 1) return;
        myMoney.Obj.Active = true;
        myMoney.Init(reward);
    }

    void CreateReward(ChestRewardData reward)
    {
        var info = RewardInfo.Find(reward.Id) ?? throw new InvalidDataException($"There is no reward {reward.Id}.");
        myPreObjs.Add(myEffectPrefabs.GetByKey(info.Quality, myQualityList)!.Copy(myEffectSlot));
        var item = myItemPrefabs.GetByKey(info.RewardType, myTypeList)!.Copy(mySlot);
        myPreObjs.Add(item);
        item.Get<ChestRewardItem>()!.Init(reward);
    }

    void Clear()
    {
        foreach (var obj in myPreObjs) obj.DestroyNow();
        myPreObjs.Clear();
    }
}
