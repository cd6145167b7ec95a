using Common;
using Engine;

namespace Client;

/// <summary>The name of a player in the local player's team, shown below the toy. A click opens the player's profile.</summary>
public sealed class CompleteMeItem : Component
{
    /// <summary>Variants of the name for the best player, the local player and all others.</summary>
    public SceneObject myMvpObj, myMeObj, myOtherObj;

    /// <summary>Marks the local player, who may also be the best player.</summary>
    public SceneObject myYouObj;

    public Text[] myNameTexts = [];
    public Button myBtn;

    public void Init(CharacterCompleteInfo character, bool mvp)
    {
        var isMe = GameCompleteManager.Instance.MeCharacter?.Id == character.Id;
        myMvpObj.Active = mvp;
        myMeObj.Active = !mvp && isMe;
        myOtherObj.Active = !mvp && !isMe;
        myYouObj.Active = isMe;
        foreach (var text in myNameTexts)
            if (text.Obj.ActiveInTree) text.Content = DisplayName.Of(character.Name);
        myBtn.Clicked += () => PlayerInfoPanel.Popup(character.PlayerId);
    }
}
