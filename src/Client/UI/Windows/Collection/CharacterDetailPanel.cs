using Common;
using Engine;

namespace Client;

/// <summary>All that can be told of a toy: its story, its tricks, and its looks to try on.</summary>
public sealed class CharacterDetailPanel : Component
{
    public Text myRewardNameText, myRewardDetailText;

    /// <summary>One for each trick.</summary>
    public List<SkillRow> mySkills;
    public CollectionModelPanel myViewer;
    public CollectionBuyEquipPanel myBuyPanel;

    /// <summary>The toy and its looks; the one in the middle is shown.</summary>
    public SnapCenterScrollRect myScrollRect;
    public SkinUnit mySkinUnit;

    /// <summary>Plays after a purchase.</summary>
    public SceneObject myUnlockEffect;

    readonly List<SkinUnit> myUnits = [];
    int myCharacterId;

    /// <param name="look">What it wears at first: the number of the toy itself, or of a look.</param>
    public static void Popup(int characterId, int look) => WindowManager.Open<CharacterDetailPanel>().Init(characterId, look);

    protected override void WhenCreated()
    {
        myScrollRect.OnCenter = at =>
        {
            var unit = at.Get<SkinUnit>()!;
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

    void Init(int characterId, int look)
    {
        myCharacterId = characterId;
        // It keeps its name in all its looks.
        myRewardNameText.Content = LanguageManager.Instance.GetText(RewardInfo.Find(characterId)!.Name);
        var skins = RewardManager.Instance.GetRewardsByType(RewardType.CharacterSkin)
            .Where(id => RewardInfo.Find(id)!.CharacterId == characterId);
        List<int> looks = [characterId, .. skins];
        while (myUnits.Count < looks.Count) myUnits.Add(mySkinUnit.Obj.Copy<SkinUnit>(myScrollRect.myContent));
        // The list would stop at hidden ones, too.
        foreach (var left in myUnits[looks.Count..]) left.Obj.DestroyNow();
        myUnits.RemoveRange(looks.Count, myUnits.Count - looks.Count);
        for (var i = 0; i < looks.Count; i++) myUnits[i].Init(looks[i]);
        myScrollRect.CenterOn(Math.Max(looks.IndexOf(look), 0), true);
        Refresh(looks.Contains(look) ? look : characterId);
    }

    /// <summary>What lay open here isn't new any more.</summary>
    public void OnClose()
    {
        var player = MeManager.MainPlayer!;
        player.NotifyClickCollection(player.NewCollections.FindAll(BelongsToCharacter));
        myUnlockEffect.Active = false;
    }

    bool BelongsToCharacter(int id) => id == myCharacterId || RewardInfo.Find(id)?.CharacterId == myCharacterId;

    void Refresh(int look)
    {
        myRewardDetailText.Content = LanguageManager.Instance.GetText($"{look}_memo");
        var tricks = (GameEntityManager.Instance.GetEntityInfo(look) as CharacterInfo)?.SkillList ?? [];
        mySkills.Fill(tricks, static (row, trick) => row.Init(trick));
        myViewer.Show(look);
        myBuyPanel.Init(RewardInfo.Find(look)!);
    }
}

/// <summary>A trick of a toy.</summary>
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
