using Common;
using Engine;

namespace Client;

/// <summary>The details of a toy: its story, its trick, and its skins to try on. The player can buy what is shown.</summary>
public sealed class CharacterDetailPanel : PlayerUIBase
{
    public RewardNameText myRewardNameText;
    public RewardDetailText myRewardDetailText;
    public SkillNameText mySkillNameText;
    public SkillDetailText mySkillDetailText;
    public SkillIcon mySkillIcon;
    public CollectionModelPanel myViewer;

    /// <summary>A list of the toy and its skins. The centred item is shown.</summary>
    public SnapCenterScrollRect myScrollRect;
    public SkinUnit mySkinUnit;

    public UnlockRewardBtn myUnlockBtn;
    public UnlockRewardCost myUnlockCostText;

    /// <summary>Shown instead of the button if the player owns the item, or if they need the toy before they can buy its skin.</summary>
    public SceneObject myOwnNotice, myNeedCharacterNotice;

    /// <summary>Plays an animation if the player can't afford the item.</summary>
    public Animator myAnimator;
    public string myLackMoneyAnim = "money";

    /// <summary>Plays after a purchase.</summary>
    public SceneObject myUnlockEffect;

    readonly List<SkinUnit> myUnits = [];

    /// <summary>The toy or the skin that is shown, or 0 before the first one.</summary>
    int myCharacterId;

    /// <summary>Opens the window about a toy, and selects the toy itself or one of its skins.</summary>
    /// <param name="id">The id of the toy or the skin.</param>
    public static void Popup(int id) => WindowManager.Open<CharacterDetailPanel>().Init(RewardInfo.Find(id)!.CharacterId, id);

    protected override void WhenCreated()
    {
        myScrollRect.OnCenter = centred =>
        {
            var unit = centred.Get<SkinUnit>()!;
            Refresh(unit.myClassId);
            MeManager.MainPlayer!.NotifyClickCollection(unit.myClassId);
            unit.Refresh();
        };
        myUnlockBtn.OnLackMoney += () => myAnimator.Play(myLackMoneyAnim);
    }

    protected override void HandlePlayerUpdate() => UpdateOwned();

    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnCollectionActive), () =>
    {
        UpdateOwned();
        myUnlockEffect.Active = false;
        // Otherwise the effect would play when the window opens next.
        myUnlockEffect.Active = this.IsEnabledInTree();
    });

    void Init(int characterId, int selectedId)
    {
        // Set only once, because all skins of a toy share its name.
        myRewardNameText.Init(characterId);
        var skins = RewardManager.Instance.GetRewardsByType(RewardType.CharacterSkin)
            .Where(id => RewardInfo.Find(id)!.CharacterId == characterId);
        List<int> allSkins = [characterId, .. skins];
        while (myUnits.Count < allSkins.Count) myUnits.Add(mySkinUnit.Obj.Copy<SkinUnit>(myScrollRect.myContent));
        // Destroy surplus entries instead of hiding them, because the list would still stop at hidden ones.
        foreach (var surplus in myUnits[allSkins.Count..]) surplus.Obj.DestroyNow();
        myUnits.RemoveRange(allSkins.Count, myUnits.Count - allSkins.Count);
        for (var i = 0; i < allSkins.Count; i++) myUnits[i].Init(allSkins[i]);
        myScrollRect.CenterOn(allSkins.IndexOf(selectedId), true);
        Refresh(selectedId);
        myUnlockEffect.Active = false;
    }

    /// <summary>Marks the shown item as seen, and with a toy also its skins.</summary>
    public void OnClose()
    {
        var player = MeManager.MainPlayer!;
        player.NotifyClickCollection(player.NewCollections.FindAll(IsShown));
        myUnlockEffect.Active = false;

        bool IsShown(int id) => id == myCharacterId || RewardInfo.Find(id)?.CharacterId == myCharacterId;
    }

    void Refresh(int id)
    {
        myCharacterId = id;
        myRewardDetailText.Init(id);
        if (GameEntityManager.Instance.GetEntityInfo(id) is CharacterInfo { SkillList: [var trick, ..] })
        {
            mySkillNameText.Init(trick);
            mySkillDetailText.Init(trick);
            mySkillIcon.Init(trick);
        }
        myViewer.Show(id);
        UpdateButtons();
    }

    void UpdateOwned()
    {
        if (myCharacterId == 0) return;
        foreach (var unit in myUnits) unit.Refresh();
        UpdateButtons();
    }

    void UpdateButtons()
    {
        var (player, reward) = (MeManager.MainPlayer!, RewardInfo.Find(myCharacterId)!);
        var isOwned = player.ExistCollection(reward.Id);
        var isForSale = !isOwned && reward.CanBuy;
        var needsToy = reward.RewardType == RewardType.CharacterSkin && !player.ExistCollection(reward.CharacterId);
        myOwnNotice.Active = isOwned;
        myNeedCharacterNotice.Active = isForSale && needsToy;
        myUnlockBtn.Obj.Active = isForSale && !needsToy;
        myUnlockCostText.Obj.Active = isForSale;
        myUnlockBtn.Init(reward.Id);
        myUnlockCostText.Init(reward.Id);
    }
}
