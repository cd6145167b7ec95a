using Common;
using Engine;

namespace Client;

/// <summary>The player's collection: items to view, buy and equip, with a tab for each type.</summary>
public sealed class CollectionPanel : Component
{
    /// <summary>The first tab is selected when the window opens.</summary>
    public List<CollectionTypeBtn> myBtnList;
    public CollectionItemListPanel myItemListPanel;
    public CollectionBuyEquipPanel myBuyPanel;
    public Text myNameText;

    /// <summary>Shows what the selected item does in a match.</summary>
    public Text myUseText;
    public QualityMark myQuality;

    /// <summary>Plays after a purchase.</summary>
    public SceneObject? myActiveEffect;

    /// <summary>The button that opens the details of a toy or a skin.</summary>
    public Button myDetailsBtn;

    CollectionTypeBtn? myTab;
    RewardInfo myItem = null!;

    /// <summary>The types that were viewed since the window opened.</summary>
    readonly HashSet<RewardType> myHasClickBtns = [];

    protected override void WhenCreated()
    {
        var group = Obj.Get<ToggleGroup>();
        foreach (var tab in myBtnList)
        {
            // Types without items have no tab.
            tab.Obj.Active = RewardManager.Instance.GetRewardsByType(tab.myType).Count > 0;
            tab.myBtn.Group = group;
            tab.myBtn.Changed += on =>
            {
                if (on) Select(tab);
            };
        }
        myItemListPanel.OnSelected += SelectItem;
        myBuyPanel.OnBought += ShowActiveEffect;
        myDetailsBtn.Clicked += () => CharacterDetailPanel.Popup(myItem.Id);
    }

    protected override void WhenEnabled() => Select(myBtnList[0]);

    /// <summary>Marks all new items of the viewed types as seen.</summary>
    public void OnClose()
    {
        if (MeManager.MainPlayer is { } player) player.NotifyClickCollection(player.NewCollections.FindAll(WasViewed));
        myHasClickBtns.Clear();
        // Otherwise the effect would play again whenever the window opens.
        myActiveEffect?.Active = false;
    }

    bool WasViewed(int id) => RewardInfo.Find(id) is { } reward && myHasClickBtns.Contains(reward.RewardType);

    public void Select(CollectionTypeBtn tab)
    {
        if (myTab != null && myTab.myShowPanel != tab.myShowPanel) myTab.myShowPanel.Obj.Active = false;
        myTab = tab;
        myHasClickBtns.Add(tab.myType);
        // Toggles join their group only when they are enabled, so the group alone may not turn off the other tabs.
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
        myUseText.Content = GetUse(reward);
        myQuality.Show(reward.Quality);
        myBuyPanel.Init(reward);
        myTab!.myShowPanel.Show(reward);
    }

    string GetUse(RewardInfo reward)
    {
        var texts = LanguageManager.Instance;
        if (GameEntityManager.Instance.GetEntityInfo(reward.CharacterId) is not CharacterInfo toy) return texts.GetText(myTab!.myUse);
        var trick = toy.SkillList.FirstOrDefault();
        return texts.FormatText(myTab!.myUse, texts.GetText($"{toy.ClassId}_name"), texts.GetText($"{trick}_name"), texts.GetText($"{trick}_memo"));
    }

    void ShowActiveEffect()
    {
        if (myActiveEffect == null) return;
        myActiveEffect.Active = false;
        myActiveEffect.Active = true;
    }
}
