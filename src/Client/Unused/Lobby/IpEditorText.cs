/*
 * A click shows the input field with the current address in it; when editing ends, the field hides
 * again and the typed address selects the server.
 */
using Engine;

namespace Client;

/// <summary>The address of the selected server. A click lets developers type in another one.</summary>
public sealed class IpEditorText : Component
{
    public Text myText;
    public InputField myInputField;

    public string myIp => myInputField.Text;

    protected override void WhenCreated()
    {
        Obj.WhenClicked(() =>
        {
            myInputField.Obj.Active = true;
            myInputField.SetQuietly(ChannelManager.Instance.IP);
            myInputField.TakeFocus();
        });
        myInputField.EditingFinished += address =>
        {
            myInputField.Obj.Active = false;
            myText.Content = address;
            // If FromAddress returns null, the current server stays, while the label shows what
            // was typed.
            if (ServerConfig.FromAddress(address) is { } server) ChannelManager.Instance.CurrentServer = server;
        };
    }
}
