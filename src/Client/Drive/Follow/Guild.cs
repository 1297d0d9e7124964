/*
 * Taps its way through the guild's pages, provided the guild function is open and its button can
 * be tapped. Give joins if the joining page offers its button, has OpenEnvelopes go through the
 * envelopes when their dot is there, and donates gold last. Without the donation button it returns
 * before giving or printing anything.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Joins a guild that lets everybody in, and gives it some gold every day, for which there are sweep vouchers.</summary>
internal sealed class Guild(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const int Function = 20, GiftsOfDay = 3;
    private const string Hall = "UIHaveJoinSocietyPanel/", Envelopes = "UISocietyRedPackPanel/Dynamic/", Gold = Hall + "SocietyDonatePanel/ScrollView/MultList/0/RedDiamondDonateBtn";

    public void Give()
    {
        if (!FunctionOpenMng.GetInstance().GetFunctionOpen(Function) || !Tap("SocietyBtn"))
            return;
        Driver.Pass(2);
        if (Tap("UINotJoinSocietyPanel/bt2", 2))
            Driver.Pass(2);
        if (Driver.Find(Hall + "SocietyInfo/redGift/RedDot") is not null && Tap(Hall + "SocietyInfo/redGift"))
            OpenEnvelopes();
        if (!Tap(Hall + "SocietyInfo/donation"))
            return;
        Driver.Pass(1);
        var gifts = 0;
        // The first tap that fails ends the giving, so gifts counts the taps that went through,
        // from 0 to 3.
        for (; gifts < GiftsOfDay && Tap(Gold); gifts++)
            Driver.Pass(ReadingSeconds);
        Console.WriteLine($"       gives to the guild {SocietyManager.Single().playerSocietyData?.societyName}: {gifts}");
    }

    private void OpenEnvelopes()
    {
        Driver.Pass(1);
        // Rows count from 0; the first one without an icon, or that can't be tapped, ends the
        // loop.
        for (var envelope = 0; Driver.Find($"{Envelopes}CollectList/MultList/{envelope}/icon1") is not null && Tap($"{Envelopes}CollectList/MultList/{envelope}/bg"); envelope++)
        {
            Driver.Pass(1);
            Tap(Envelopes + "Tip/mask");
        }

        Leave("UISocietyRedPackPanel/Static/bgbg");
    }
}
