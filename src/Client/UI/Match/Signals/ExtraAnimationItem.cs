/*
 * Shows a gesture's translated name; a click requests the gesture and closes the panel.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The button for a gesture of the player's toy.</summary>
public sealed class ExtraAnimationItem : Component
{
    public Text myAnimationName;
    public Button myButton;

    public int myId { get; private set; }

    public void Init(int id, EmotionPanel panel)
    {
        myId = id;
        ShowName();
        this.WhenLanguageChanges(ShowName);
        myButton.Clicked += () =>
        {
            // Without a character nothing is requested, but the panel still closes.
            if (MeManager.MainCharacterEntity != null) OperExtraAnimation.DoOperation(ExtraAnimationManager.Instance!.ActionId, id);
            panel.Close();
        };
    }

    /// <summary>
    /// Reads myId, so Init must set that first.
    /// </summary>
    void ShowName() => myAnimationName.Content = LanguageManager.Instance.GetText(RewardInfo.Find(myId)!.Name);
}
