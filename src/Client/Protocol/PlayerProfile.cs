/*
 * Lets the UI change a player's name, gender, icon, spray and images through methods on Player.
 * Each method sends its operation, which on success first updates MeManager.MainPlayer and then
 * runs the callback given here, which calls the player's Handle methods. Those handlers therefore
 * see the new values, provided that the player is the main player. After a failure none of them
 * run.
 */
using Common;

namespace Client;

/// <summary>Changes to the player's own profile, each of which the server must accept.</summary>
public static class PlayerProfile
{
    extension(Player player)
    {
        public void ChangeName(string name, Action<ResponseData?, int>? successCallback, Action<ResponseData?, int>? errorCallback) =>
            OperPlayerChangeName.DoOperation(name, (reply, errCode) =>
            {
                // Runs before the caller's callback, whereas the image methods below call the
                // caller first.
                player.HandleNameChangeSuccess();
                successCallback?.Invoke(reply, errCode);
            }, errorCallback);

        public void ChangeGender(GenderType gender) =>
            OperPlayerChangeGender.DoOperation(gender, (_, _) => player.HandleGenderChangeSuccess());

        public void ChangeIcon(string icon) => OperPlayerChangeIcon.DoOperation(icon, (_, _) => player.HandleIconChangeSuccess());

        /// <param name="index">The index of the player's image to use as the spray.</param>
        public void ChangeSpray(int index) => OperPlayerChangeSpray.DoOperation(index, (_, _) => player.HandleSprayChangeSuccess());

        /// <summary>Adds an image whose file is already in the image store.</summary>
        public void UploadImage(
            string fileName, List<int> colours, ImageType imageType,
            Action<PlayerUploadImageResponse?, int>? callback, Action? failedCallback = null) =>
            OperPlayerUploadImage.DoOperation(fileName, imageType, colours, (reply, errCode) =>
            {
                callback?.Invoke(reply, errCode);
                player.HandleImageUpdateSuccess();
            }, failedCallback);

        // Deleting any image runs the icon and spray handlers as well as the image handler,
        // whichever image it was.
        public void DeleteImage(int index, Action? callback, Action? failedCallback = null) =>
            OperPlayerDeleteImage.DoOperation(index, (_, _) =>
            {
                callback?.Invoke();
                player.HandleImageUpdateSuccess();
                player.HandleIconChangeSuccess();
                player.HandleSprayChangeSuccess();
            }, failedCallback);
    }
}
