using Engine;

namespace Client;

/// <summary>The button for an emotion. The player's toy shows the emotion immediately, without waiting for the server.</summary>
public sealed class EmotionItem : Component
{
    /// <summary>The emotion that resets the input of hidden sequences.</summary>
    const int ClearEmotion = 1000;

    public Image myImage;
    public Button myButton;

    public int myId { get; private set; }

    public void Init(int id, EmotionPanel panel, bool nativeSize = false)
    {
        myId = id;
        myImage.Sprite = EmotionManager.GetSprite(id);
        if (nativeSize) myImage.SetNativeSize();
        myButton.Clicked += () =>
        {
            if (MeManager.MainCharacter is { } me)
            {
                MyEventManager.FireEmotion(me, id);
                OperEmotion.DoOperation(id);
            }
            panel.Close();
            CrazyKeyInputer.Instance.Input(id == ClearEmotion ? CrazyKeyInputer.Clear : id);
        };
    }
}
