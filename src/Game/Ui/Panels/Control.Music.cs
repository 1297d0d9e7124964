namespace Harbour.Game;

public static partial class Control
{
    /// <summary>Plays the panel's own music. A panel without one leaves the music as it is.</summary>
    public static void PlayBgmWithUI(UIPanelID panelId)
    {
        var music = GetBgmByPanelId(panelId);
        if (music != 0 && AudioController.Instance.bgmPlaying != AudioController.ReturnMusicName(music))
            AudioController.Instance.PlayMusic(music, 0, null, null, true);
    }

    /// <summary>Ends the panel's own music: the scene's comes back.</summary>
    public static void PlayBGmByClose(UIPanelID panelId)
    {
        var music = GetBgmByPanelId(panelId);
        if (music != 0 && AudioController.Instance.bgmPlaying == AudioController.ReturnMusicName(music))
            AudioController.Instance.PlayBgMusic();
    }

    private static int GetBgmByPanelId(UIPanelID panelId) => panelId switch
    {
        UIPanelID.UILevel => 10002,
        UIPanelID.UIPvP => 10003,
        UIPanelID.UIHeroList or UIPanelID.EquipDevelop => 10004,
        UIPanelID.UILottery => 10008,
        UIPanelID.UIMountAndPet => 10010,
        UIPanelID.UIActivity => 10011,
        UIPanelID.UIShopPanel => 10012,
        _ => 0,
    };
}
