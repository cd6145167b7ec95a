using Common;
using Engine;

namespace Client;

/// <summary>Shows which character a team mate has chosen, and whether the team mate is ready.</summary>
public sealed class PrepareCharacterIcon : Component
{
    GamePlayerInfo? myPlayerInfo;

    public Text? myNameText;
    public Image myCharacterIcon;

    /// <summary>Shown until the team mate has chosen a character.</summary>
    public SceneObject myNoneIcon;
    public SceneObject myReadyObj;

    public void Init(GamePlayerInfo player)
    {
        myPlayerInfo = player;
        myNameText?.Content = DisplayName.Of(player.Name);
        UpdateIcon();
        UpdateReady();
        this.Listen(player, nameof(player.OnSelectCharacter), UpdateIcon);
        this.Listen(player, nameof(player.OnSelectCharacterStart), UpdateReady);
        this.Listen(player, nameof(player.OnSelectCharacterEnd), UpdateReady);
    }

    void UpdateIcon()
    {
        var classId = myPlayerInfo!.CharacterClassId;
        (myCharacterIcon.Obj.Active, myNoneIcon.Active) = (classId >= 1, classId < 1);
        if (classId < 1) return;
        var icon = GameEntityManager.Instance.GetEntityInfo(classId)?.Icon ?? "";
        if (Resources.Find<Sprite>(icon) is { } sprite) myCharacterIcon.Sprite = sprite;
        else LogUtils.Error($"character icon == null, classId: {classId} icon: {icon}");
    }

    void UpdateReady() => myReadyObj.Active = myPlayerInfo is { SelectingCharacter: false, CharacterClassId: >= 1 };
}
