/*
 * Hides the chat room by deactivating its panel when this object is clicked.
 */
using Engine;

namespace Client;

public sealed class HideChatRoomBtn : Component
{
    public SceneObject myChatRoomPanel;

    protected override void WhenCreated() => Obj.WhenClicked(() => myChatRoomPanel.Active = false);
}
