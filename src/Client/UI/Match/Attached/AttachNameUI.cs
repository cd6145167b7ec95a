using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The name over a character, in the colour of his side. Game masters and watchers also see who steers him.</summary>
public sealed class AttachNameUI : AttachLabelUI
{
    static readonly Colour ForMasters = new(0, 1, 0, 1);

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        this.Listen(character, nameof(character.OnAIStateUpdated), SteeredByOther);
        var entity = character.myCharacterEntity!;
        myText.Colour = GameUIRoot.Instance!.GetFactionUIColor(entity);
        this.WhenLanguageChanges(() => ShowName(entity));
        ShowName(entity);
    }

    /// <summary>In the plane one looks for one's partner.</summary>
    protected override bool IsAppearing => base.IsAppearing && (IsEnemy || myCharacter!.myActionAgent.GetActionBySerType(SerializeType.RidePlaneActionEntity) == null);

    void SteeredByOther(MyCharacter character, bool isAI) => ShowName(character.myCharacterEntity!);

    void ShowName(CharacterEntity entity) => myText.Content = RolesOf(entity) + ShownName.Of(entity);

    static string RolesOf(CharacterEntity entity)
    {
        var isMaster = MeManager.MainPlayer?.IsGM == true && entity != MeManager.MainCharacterEntity;
        if (!(entity.IsPlayer || entity.IsRobot) || !isMaster && MeManager.MainObserveCharacterId < 0) return "";
        var roles = entity.IsRobot ? Word("character_name_robot")
            : (entity.IsGM ? Word("character_name_gm") : "") + (entity.IsAI ? Word("character_name_ai") : "");
        return roles == "" ? "" : UIUtils.ColorText(ForMasters, roles) + " ";

        static string Word([TextKey] string key) => LanguageManager.Instance.GetText(key);
    }
}
