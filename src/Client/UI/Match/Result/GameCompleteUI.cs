using Common;
using Engine;

namespace Client;

/// <summary>Opens the result window of a match when the result scene starts.</summary>
public class GameCompleteUI : Component
{
    protected override void WhenStarted()
    {
        try { ShowCompletePanel(); }
        catch (Exception e)
        {
            // Without the window, the player couldn't leave this scene.
            LogUtils.Error(e);
            LobbyManager.Instance.ReturnToLobby();
        }
    }

    protected override void WhenDestroyed() => GameCompleteManager.Instance.Clear();

    protected virtual void ShowCompletePanel()
    {
        var result = GameCompleteManager.Instance;
        // There is no player if the account has logged in elsewhere since the end of the match.
        if (result.MeCharacter == null || MeManager.MainPlayer == null) LobbyManager.Instance.ReturnToLobby();
        else if (result.CompleteType == GameCompleteType.Guide) GameGuideCompletePanel.Popup(result);
        else if (result.CompleteType == GameCompleteType.Vudur) GameIndividualCompletePanel.Popup(result);
        else GameTeamCompletePanel.Popup(result);
    }
}
