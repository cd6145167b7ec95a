using Common;
using Engine;

namespace Client;

/// <summary>A voice message in the panel of emotes.</summary>
public sealed class VoiceItem : Component
{
    public Text myText;
    public Button? myButton;

    public int myId { get; private set; }

    /// <param name="id">The id of the reward whose name is shown.</param>
    public void Init(int id, EmotionPanel panel, VoiceMsgType call)
    {
        myId = id;
        myText.Content = LanguageManager.Instance.GetText(RewardInfo.Find(id)?.Name);
        myButton?.Clicked += () =>
        {
            OperVoiceMsg.DoOperation(call);
            panel.Close();
        };
    }
}
