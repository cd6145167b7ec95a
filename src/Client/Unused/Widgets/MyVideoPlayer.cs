using Common;
using Engine;

namespace Client;

/// <summary>Plays a video in an image, in a loop.</summary>
public sealed class MyVideoPlayer : Component
{
    public RawImage image;
    public VideoClip videoToPlay;
    public VideoPlayer videoPlayer;

    /// <summary>Null for a video without sound.</summary>
    public AudioSource? audioSource;

    protected override void WhenStarted()
    {
        videoPlayer.Clip = videoToPlay;
        videoPlayer.Sound = audioSource;
        videoPlayer.Repeats = true;
        videoPlayer.Prepared += () =>
        {
            LogUtils.Info("准备播放视频!");
            image.Texture = videoPlayer.Picture;
            videoPlayer.Play();
        };
        videoPlayer.Prepare();
    }
}
