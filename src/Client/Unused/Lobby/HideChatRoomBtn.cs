using Engine;

namespace Client;

/// <summary>Puts the chat out of sight.</summary>
public sealed class HideChatRoomBtn : Component
{
    public SceneObject myChatRoomPanel;

    protected override void WhenCreated() => Obj.WhenClicked(() => myChatRoomPanel.Active = false);
}
