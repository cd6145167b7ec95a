using Common;
using Engine;

namespace Client;

/// <summary>The name and icon of a player in another team.</summary>
public sealed class CompleteEnemyItem : Component
{
    public SceneObject myMvpObj;
    public Text myNameText;
    public PlayerIcon myIcon;

    public void Init(CharacterCompleteInfo character, bool mvp)
    {
        myMvpObj.Active = mvp;
        myNameText.Content = DisplayName.Of(character.Name);
        myIcon.Fill(character.PlayerId, "", character.CharacterInfo.Icon);
    }
}
