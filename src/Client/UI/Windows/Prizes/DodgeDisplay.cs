using Common;
using Engine;

namespace Client;

/// <summary>Names and shows the dodge of the toy that the player plays.</summary>
public sealed class DodgeDisplay : PlayerUIBase
{
    public Text myName;
    public Image myIcon;

    /// <summary>Who shows it.</summary>
    public Model myToy;

    protected override void HandlePlayerUpdate()
    {
        var toy = MeManager.MainPlayer!.CharacterClassId;
        if (GameEntityManager.Instance.GetEntityInfo(toy) is not CharacterInfo { SkillList: [_, var dodge, ..] }) return;
        myName.Content = LanguageManager.Instance.GetText($"{dodge}_name");
        myIcon.Sprite = SpriteUtils.GetEntitySprite(dodge);
        var look = Templates.Find(string.Format(GameObjectManager.CHARACTER_PATH, toy))?.FindInChildren<Model>();
        if (look != null) myToy.Show(look.File);
    }
}
