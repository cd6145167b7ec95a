/*
 * Shows a text that fades out by itself only if its delay is positive.
 */
namespace Client;

/// <summary>A message beside a button.</summary>
public sealed class AttachBtnMessageUI : FadingMessage
{
    public void Init(string message)
    {
        Show(message);
        if (myDelayDestroyTime > 0) StartTimer(myDelayDestroyTime, DestroyUI);
    }
}
