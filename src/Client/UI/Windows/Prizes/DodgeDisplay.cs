using Common;
using Engine;

namespace Client;

/// <summary>The name, the icon and a demonstration of the dodge that the player's toy can do.</summary>
public sealed class DodgeDisplay : PlayerUIBase
{
    public Text myName;
    public Image myIcon;

    /// <summary>The toy that demonstrates the dodge.</summary>
    public Model myToy;

    protected override void HandlePlayerUpdate()
    {
        var toy = MeManager.MainPlayer!.CharacterClassId;
        if (GameEntityManager.Instance.GetEntityInfo(toy) is not CharacterInfo { SkillList: [_, var dodge, ..] }) return;
        myName.Content = LanguageManager.Instance.GetText($"{dodge}_name");
        myIcon.Sprite = SpriteUtils.GetEntitySprite(dodge);
        var model = Templates.Find(string.Format(GameObjectManager.CHARACTER_PATH, toy))?.FindInChildren<Model>();
        if (model != null) myToy.Show(model.File);
    }
}
