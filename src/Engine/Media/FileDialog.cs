using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Lets the player choose a file of his machine.</summary>
public static unsafe class FileDialog
{
    /// <summary>Opens the system's own dialog. The game goes on meanwhile; a routine can wait for the answer.</summary>
    /// <param name="kind">What is looked for, in words.</param>
    /// <param name="endings">How its files end ("png;jpg").</param>
    /// <returns>The whole path; none when nothing was chosen. It fails when the system has no such dialog.</returns>
    public static Task<string?> Open(string kind, string endings)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        // The system reads the filter until it answers. These few bytes are never given back.
        var filter = (SDL_DialogFileFilter*)NativeMemory.AllocZeroed((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = (byte*)Marshal.StringToCoTaskMemUTF8(kind);
        filter->pattern = (byte*)Marshal.StringToCoTaskMemUTF8(endings);
        SDL_ShowOpenFileDialog(&OnFileChosen, GCHandle.ToIntPtr(GCHandle.Alloc(answer)), null, filter, 1, (byte*)null, false);
        return answer.Task;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnFileChosen(nint handle, byte** files, int _)
    {
        var holder = GCHandle.FromIntPtr(handle);
        var answer = (TaskCompletionSource<string?>)holder.Target!;
        holder.Free();
        if (files == null) answer.SetException(new NotSupportedException($"No file can be chosen: {SDL_GetError()}"));
        else answer.SetResult(files[0] == null ? null : Marshal.PtrToStringUTF8((nint)files[0]));
    }
}
