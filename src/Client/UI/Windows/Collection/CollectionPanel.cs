using Common;
using Engine;

namespace Client;

/// <summary>All that can be collected, a tab for each kind: to look at, to buy and to put on.</summary>
public sealed class CollectionPanel : Component
{
    /// <summary>The tabs. The window opens on the first.</summary>
    public List<CollectionTypeBtn> myBtnList;
    public CollectionItemListPanel myItemListPanel;
    public CollectionBuyEquipPanel myBuyPanel;
    public Text myNameText;
    public QualityMark myQuality;

    /// <summary>Plays after a purchase.</summary>
    public SceneObject? myActiveEffect;

    /// <summary>Leads to what can be told of a toy.</summary>
    public Button myDetailsBtn;

    CollectionTypeBtn? myTab;
    RewardInfo myItem = null!;

    /// <summary>The kinds that were looked at since the window opened.</summary>
    readonly HashSet<RewardType> myHasClickBtns = [];

    protected override void WhenCreated()
    {
        var group = Obj.Get<ToggleGroup>();
        foreach (var tab in myBtnList)
        {
            // The game may have nothing of a kind.
            tab.Obj.Active = RewardManager.Instance.GetRewardsByType(tab.myType).Count > 0;
            tab.myBtn.Group = group;
            tab.myBtn.Changed += on =>
            {
                if (on) Select(tab);
            };
        }
        myItemListPanel.OnSelected += SelectItem;
        myBuyPanel.OnBought += ShowActiveEffect;
        myBuyPanel.OnToyRequested += () => CharacterDetailPanel.Popup(myItem.CharacterId, myItem.CharacterId);
        myDetailsBtn.Clicked += () => CharacterDetailPanel.Popup(myItem.CharacterId, myItem.Id);
    }

    protected override void WhenEnabled() => Select(myBtnList[0]);

    /// <summary>What lay open to the player's eyes isn't new any more.</summary>
    public void OnClose()
    {
        if (MeManager.MainPlayer is { } player) player.NotifyClickCollection(player.NewCollections.FindAll(WasViewed));
        myHasClickBtns.Clear();
        // Or it would be heard and seen again whenever the window opens.
        myActiveEffect?.Active = false;
    }

    bool WasViewed(int id) => RewardInfo.Find(id) is { } reward && myHasClickBtns.Contains(reward.RewardType);

    public void Select(CollectionTypeBtn tab)
    {
        if (myTab != null && myTab.myShowPanel != tab.myShowPanel) myTab.myShowPanel.Obj.Active = false;
        myTab = tab;
        myHasClickBtns.Add(tab.myType);
        // The group doesn't know those yet that come into play with the window.
        tab.myBtn.SetQuietly(true);
        foreach (var other in myBtnList) other.myBtn.SetQuietly(other == tab);
        tab.myShowPanel.Obj.Active = true;
        myItemListPanel.Init(tab.myType);
    }

    void SelectItem(RewardInfo reward)
    {
        myItem = reward;
        myDetailsBtn.Obj.Active = reward.RewardType is RewardType.Character or RewardType.CharacterSkin;
        myNameText.Content = LanguageManager.Instance.GetText(reward.Name);
        myQuality.Show(reward.Quality);
        myBuyPanel.Init(reward);
        myTab!.myShowPanel.Show(reward);
    }

    void ShowActiveEffect()
    {
        if (myActiveEffect == null) return;
        myActiveEffect.Active = false;
        myActiveEffect.Active = true;
    }
}

/// <summary>A tab of the collection. It is marked while something of its kind is new; new looks count for the toys too.</summary>
public sealed class CollectionTypeBtn : NewMark
{
    public RewardType myType;
    public Toggle myBtn;

    /// <summary>Where the chosen thing is seen large.</summary>
    public CollectionShowPanel myShowPanel;

    protected override bool Counts(RewardInfo reward) =>
        reward.RewardType == myType || myType == RewardType.Character && reward.RewardType == RewardType.CharacterSkin;
}
