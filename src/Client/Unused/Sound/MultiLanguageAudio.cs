namespace Client;

/// <summary>Gives the sound on its object a different clip for each language.</summary>
public sealed class MultiLanguageAudio : MultiLanguageUI
{
    public string myKey = "";

    UISound? myCacheAudio;

    protected override void Init() => Refresh();

    protected override void Refresh()
    {
        myCacheAudio ??= Obj.Get<UISound>();
        if (myCacheAudio != null && FindForLanguage<MyAudioClipHolder>("Sound", myKey) is { } holder) myCacheAudio.myClip = holder.myClip;
    }
}
