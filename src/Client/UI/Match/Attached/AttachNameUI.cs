using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The name over a character, in the colour of its team. Game masters and observers also see whether a robot, a game master or the AI
/// controls it.
/// </summary>
public sealed class AttachNameUI : AttachLabelUI
{
    static readonly Colour RoleColour = new(0, 1, 0, 1);

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        this.Listen(character, nameof(character.OnAIStateUpdated), AIStateChanged);
        var entity = character.myCharacterEntity!;
        myText.Colour = GameUIRoot.Instance!.GetFactionUIColor(entity);
        this.WhenLanguageChanges(() => ShowName(entity));
        ShowName(entity);
    }

    /// <summary>Friends keep their names while they ride in the plane, so that partners can find each other.</summary>
    protected override bool IsAppearing => base.IsAppearing && (IsEnemy || !myCharacter!.IsInPlane);

    void AIStateChanged(MyCharacter character, bool isAI) => ShowName(character.myCharacterEntity!);

    void ShowName(CharacterEntity entity) => myText.Content = GetRolePrefix(entity) + DisplayName.Of(entity);

    static string GetRolePrefix(CharacterEntity entity)
    {
        var isSeenByMaster = MeManager.MainPlayer?.IsGM == true && entity != MeManager.MainCharacterEntity;
        var isSeenByObserver = MeManager.MainObserveCharacterId >= 0;
        if (!entity.IsParticipant || !isSeenByMaster && !isSeenByObserver) return "";
        var roles = "";
        if (entity.IsRobot) roles = Translate("character_name_robot");
        else
        {
            if (entity.IsGM) roles += Translate("character_name_gm");
            if (entity.IsAI) roles += Translate("character_name_ai");
        }
        return roles == "" ? "" : UIUtils.ColorText(RoleColour, roles);

        static string Translate([TextKey] string key) => LanguageManager.Instance.GetText(key);
    }
}
