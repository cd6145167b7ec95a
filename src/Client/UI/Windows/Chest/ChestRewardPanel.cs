using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A window that opens a chest and reveals its rewards one by one. Each tap advances by one step: open the chest, next reward, close. All
/// times are in seconds. Where an array has a time for each reward, its last entry also applies to all further rewards.
/// </summary>
public sealed class ChestRewardPanel : Component
{
    /// <summary>The chest appears after <see cref="ChestDelay"/> and can be opened <see cref="ChestTime"/> later.</summary>
    const float ChestDelay = 0.2f, ChestTime = 0.7f;

    const float ConfettiTime = 3;

    /// <summary>Covers the window to receive taps. Disabled while an animation plays.</summary>
    public Button myBtn;

    /// <summary>Shown while the closed chest waits for a tap.</summary>
    public SceneObject? myOpenHint;

    /// <summary>Shown while a reward waits for a tap.</summary>
    public SceneObject? myTapHint;

    public Animator myAnimator;
    public string myWaitAnim = "wait", myOpenAnim = "open";

    public SceneObject myChestPrefab, myChestSlot;
    public List<string> myChestOpenAnims = [];
    public List<int> myChestOpenAnimLayers = [];

    /// <summary>Time from the tap that opens the chest until the first reward.</summary>
    public float myOpenTime;

    /// <summary>
    /// Times until a reward appears and until the next tap is accepted. They start with the tap, but for the first reward only after
    /// <see cref="myOpenTime"/>.
    /// </summary>
    public float[] myShowItemDelay = [0], myShowTime = [0];

    /// <summary>The template of the confetti, which appears with each reward.</summary>
    public SceneObject? myConfetti;

    public float myShowItemEffectDelay = 0.5f;
    public SceneObject? myShowItemEffect;

    /// <summary>The quality for each entry of <see cref="myEffectPrefabs"/>.</summary>
    public List<RewardQuality> myQualityList = [];
    public List<SceneObject> myEffectPrefabs = [];
    public SceneObject myEffectSlot;

    /// <summary>The reward type for each entry of <see cref="myItemPrefabs"/>.</summary>
    public List<RewardType> myTypeList = [];

    /// <summary>Templates with a <see cref="ChestRewardItem"/>.</summary>
    public List<SceneObject> myItemPrefabs = [];
    public SceneObject mySlot;

    /// <summary>The parent of toys. Its animation "up" raises them.</summary>
    public SceneObject myCharacterSlot;
    public ModelViewer? myViewer;

    public ChestRewardMoney myMoney;

    /// <summary>The parent and the template for thumbnails of earlier rewards.</summary>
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
        // Create the first reward in advance, so that it can appear as soon as the chest opens.
        CreateReward(rewardList[0]);
        foreach (var obj in myPreObjs) obj.Active = false;
    }

    /// <summary>Creates the model of a toy and places it where rewards are shown.</summary>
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
        // Otherwise the animator would stay in the final state of the previous chest.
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
        foreach (var thumbnail in myPastSlot?.Children.ToArray() ?? []) thumbnail.Destroy();
        myMoney.Obj.Active = false;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void SetTapEnabled(bool enabled)
    {
        myBtn.Enabled = enabled;
        myOpenHint?.Active = enabled && myIndex == 0;
        myTapHint?.Active = enabled && myIndex > 0;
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
        this.After(myOpenTime, Reveal);
    }

    void Reveal()
    {
        var reward = myRewardList[myIndex];
        if (myIndex > 0) Clear();
        else if (myShowItemEffect != null) this.After(myShowItemEffectDelay, () => myShowItemEffect.Copy(Obj));
        myMoney.Obj.Active = false;
        // Scheduled first, so that the player can continue even if showing the reward fails.
        this.After(GetCurrentDelay(myShowTime), () => SetTapEnabled(true));
        this.After(GetCurrentDelay(myShowItemDelay), () => ShowItem(reward));
        myIndex++;
    }

    /// <summary>Returns the current reward's delay, or the last one if the array is shorter.</summary>
    float GetCurrentDelay(float[] delays) => delays[Math.Min(myIndex, delays.Length - 1)];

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
