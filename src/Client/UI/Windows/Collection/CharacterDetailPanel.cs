using Common;
using Engine;

namespace Client;

/// <summary>The details of a toy: its story, its tricks, and its skins to try on.</summary>
public sealed class CharacterDetailPanel : Component
{
    public Text myRewardNameText, myRewardDetailText;
    public List<SkillRow> mySkills;
    public CollectionModelPanel myViewer;
    public CollectionBuyEquipPanel myBuyPanel;

    /// <summary>A list of the toy and its skins. The centred item is previewed.</summary>
    public SnapCenterScrollRect myScrollRect;
    public SkinUnit mySkinUnit;

    /// <summary>Plays after a purchase.</summary>
    public SceneObject myUnlockEffect;

    readonly List<SkinUnit> myUnits = [];
    int myCharacterId;

    /// <param name="skinId">The skin to show first, or the toy's id for its default look.</param>
    public static void Popup(int characterId, int skinId) => WindowManager.Open<CharacterDetailPanel>().Init(characterId, skinId);

    protected override void WhenCreated()
    {
        myScrollRect.OnCenter = centred =>
        {
            var unit = centred.Get<SkinUnit>()!;
            Refresh(unit.myClassId);
            MeManager.MainPlayer!.NotifyClickCollection(unit.myClassId);
            unit.Refresh();
        };
        myBuyPanel.OnToyRequested += () =>
        {
            myScrollRect.CenterOn(0, false);
            Refresh(myCharacterId);
        };
        myBuyPanel.OnBought += () =>
        {
            foreach (var unit in myUnits) unit.Refresh();
            myUnlockEffect.Active = false;
            myUnlockEffect.Active = true;
        };
    }

    void Init(int characterId, int skinId)
    {
        myCharacterId = characterId;
        // Set only once, because all skins of a toy share its name.
        myRewardNameText.Content = LanguageManager.Instance.GetText(RewardInfo.Find(characterId)!.Name);
        var skins = RewardManager.Instance.GetRewardsByType(RewardType.CharacterSkin)
            .Where(id => RewardInfo.Find(id)!.CharacterId == characterId);
        List<int> allSkins = [characterId, .. skins];
        while (myUnits.Count < allSkins.Count) myUnits.Add(mySkinUnit.Obj.Copy<SkinUnit>(myScrollRect.myContent));
        // Destroy surplus entries instead of hiding them, because the list would still stop at hidden ones.
        foreach (var surplus in myUnits[allSkins.Count..]) surplus.Obj.DestroyNow();
        myUnits.RemoveRange(allSkins.Count, myUnits.Count - allSkins.Count);
        for (var i = 0; i < allSkins.Count; i++) myUnits[i].Init(allSkins[i]);
        myScrollRect.CenterOn(Math.Max(allSkins.IndexOf(skinId), 0), true);
        Refresh(allSkins.Contains(skinId) ? skinId : characterId);
    }

    /// <summary>Marks the toy and its skins as seen.</summary>
    public void OnClose()
    {
        var player = MeManager.MainPlayer!;
        player.NotifyClickCollection(player.NewCollections.FindAll(BelongsToCharacter));
        myUnlockEffect.Active = false;
    }

    bool BelongsToCharacter(int id) => id == myCharacterId || RewardInfo.Find(id)?.CharacterId == myCharacterId;

    void Refresh(int skinId)
    {
        myRewardDetailText.Content = LanguageManager.Instance.GetText($"{skinId}_memo");
        var tricks = (GameEntityManager.Instance.GetEntityInfo(skinId) as CharacterInfo)?.SkillList ?? [];
        mySkills.Fill(tricks, static (row, trick) => row.Init(trick));
        myViewer.Show(skinId);
        myBuyPanel.Init(RewardInfo.Find(skinId)!);
    }
}

/// <summary>A row that describes a trick.</summary>
public sealed class SkillRow : Component
{
    public Image myIcon;
    public Text myName, myMemo;

    public void Init(int skillId)
    {
        myIcon.Sprite = SpriteUtils.GetEntitySprite(skillId);
        myName.Content = LanguageManager.Instance.GetText($"{skillId}_name");
        myMemo.Content = LanguageManager.Instance.GetText($"{skillId}_memo");
    }
}
