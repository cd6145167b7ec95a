using Common;
using Engine;

namespace Client;

/// <summary>A dialog for the resolution of a new drawing. Each button shows the same example image at its resolution.</summary>
public sealed class ImageResulutionDialog : Component
{
    public List<Button> myButtonList;
    public Texture myExample;

    Action<int>? myCallback;

    /// <param name="chosen">Called with the width and height of the drawing in pixels.</param>
    public static void Open(Action<int> chosen) => WindowManager.Open<ImageResulutionDialog>().myCallback = chosen;

    protected override void WhenCreated()
    {
        foreach (var (button, size) in myButtonList.Zip(Const.SUPPORT_RESULUTION))
        {
            var preview = myExample.CreateResized(size, size);
            preview.Smooth = false;
            button.Obj.FindInChildren<RawImage>()!.Texture = preview;
            button.Clicked += () =>
            {
                WindowManager.Instance.Close(Obj);
                myCallback?.Invoke(size);
            };
        }
    }
}
