/*
 * Works through a table of button paths, keeping one picture in the album for each way that can be
 * followed to its end, and then through the gates of the town. SeeAll reads the table and hands
 * every deed to See as a list of steps that begins with its door; SeeFields then handles the
 * gates, which need a change of scene instead of a page. Each way sets out from home, so a way
 * that breaks off doesn't spoil the next. The buttons are really pressed and nothing here undoes
 * them, so the order of the table's lines matters.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>What one sees only after having done something on a page, or behind rows and buttons of which a visitor presses one: an album gets it, too.</summary>
internal sealed class Deeds(Driver driver, Follower follower, Album album) : Errand(driver, follower)
{
    /// <summary>A door of the town, and below it what each picture shows, with the way there. What a player doesn't have yet isn't to be reached.</summary>
    private const string All = """
        Ways/EquipBtn
            Gear, compared = EquipModel/ReloadingModel/Slots/0 > EquipModel/ReloadingModel/EquipList/List/Rows/0
            Gear, strengthened = EquipModel/CheckBoxs/Upgrade > EquipModel/IntensifyModel/Slots/0 > EquipModel/IntensifyModel/IntensifyOnceBtn
            Gear, strength of all = EquipModel/CheckBoxs/Upgrade > EquipModel/IntensifyModel/IntensifyAttributeAdd
            Gear, a stone chosen = EquipModel/CheckBoxs/Enchant > EquipModel/EnchantmentModel/Stones/Grid/0
            Gear, a stone set = EquipModel/CheckBoxs/Enchant > EquipModel/EnchantmentModel/Stones/Grid/0 > EquipModel/EnchantmentModel/ConfirmBtn
            Gear, a loadout's name = EquipModel/CheckBoxs/Loadouts > EquipModel/PreinstallModel/List/Rows/0/ChangeName
            Gear, rules of combining = EquipSystemModel/CheckBoxs/Combine > CompoundModel/DisBtn
            Gear, what may be combined = EquipSystemModel/CheckBoxs/Combine > CompoundModel/SettingBtn
            Gear, colours = EquipSystemModel/CheckBoxs/Combine > CompoundModel/ScreenBtn
            Gear, combined = EquipSystemModel/CheckBoxs/Combine > CompoundModel/AddFiveBtn > CompoundModel/CompoundBtn
            Gear, which to forge from = EquipSystemModel/CheckBoxs/Forge > UIForgeCtrl/0/Plus
            Gear, how many to break down = EquipSystemModel/CheckBoxs/BreakDown > ResolveModel/EquipList/List/Rows/*
            Gear, what that gives = EquipSystemModel/CheckBoxs/BreakDown > ResolveModel/EquipList/List/Rows/* > ResolveNumPanel/SureBtn > ResolveModel/Resolve/FindBtn
            Gear, sure to break it down = EquipSystemModel/CheckBoxs/BreakDown > ResolveModel/EquipList/List/Rows/* > ResolveNumPanel/SureBtn > ResolveModel/ResolveBtn
        Ways/HeroBtn
            Hero, an outfit's price = UIHeroList/TypeHeroTab/1 > UIHeroList/HeroListScrollView/Grid/1/Icon > HeroSkin/SkinScrollView/Grid/skinItem1 > HeroSkin/SkinScrollView/Grid/skinItem1/BuyBtn
            Hero, how much broth = UIHeroList/HeroListScrollView/Grid/1/Icon > UIHeroDetail/DetailsTab/1 > HeroUpgrade/ScrollView/MultList/0/Icon
            Hero, a star more = UIHeroList/HeroListScrollView/Grid/1/Icon > UIHeroDetail/DetailsTab/2 > HeroBreak/RisingStarBtn
            Hero, a grade more = UIHeroList/HeroListScrollView/Grid/1/Icon > UIHeroDetail/DetailsTab/4 > HeroThrough/BreakThroughBtn
        Ways/BagBtn
            Bag, something used = BagSysPanel/GoodsDetials/DetailsBtn
            Bag, something sold = BagSysPanel/CheckBoxs/CheckBox_Material > BagSysPanel/GoodsDetials/SaleBtn
            Bag, pieces put together = BagSysPanel/CheckBoxs/CheckBox_Debris > BagSysPanel/GoodsDetials/CompoundBtn
        Ways/InscriptionBtn
            Runes, one in use = Inscription/1
            Runes, changed = Inscription/1 > InscriptionSelect/ChangeBtn
            Runes, an empty site = InscriptionAllAttribute/OnekeyRemove > HintBox/EnsureBtn > Inscription/1
            Runes, put in = Inscription/1 > InscriptionAttributeBag/Scroll View/Grid/0
            Runes, the page's name = InscriptionAssemblePanel/ChangeName
            Runes, bought = InscriptionPanle/CheckBoxs/Bag > InscriptionBagPanle/Scroll View/Grid/0
            Runes, sold = InscriptionPanle/CheckBoxs/Bag > InscriptionBagPanle/BatchSellBtn
            Runes, carved = InscriptionPanle/CheckBoxs/Lottery > InscriptionLottery/GoldRightBtn
        Ways/PetIcon
            Pet, fed = UIPetPanel/CheckBoxs/0 > UIPetPanel/PetPanel/FolderBtn > UIPetPanel/PetPanel/Folder1Btn
            Pet, its training = UIPetPanel/CheckBoxs/0 > UIPetPanel/PetPanel/UpBtn
            Pet, trained = UIPetPanel/CheckBoxs/0 > UIPetPanel/PetPanel/UpBtn > UIPetUpStar/TrainBtn
            Pet, its name = UIPetPanel/CheckBoxs/0 > UIPetPanel/PetPanel/ChangNameBtn
            Pet, awoken = UIPetPanel/CheckBoxs/0 > UIPetPanel/PetPanel/AwakenBtn
            Pet, hatched = UIPetPanel/CheckBoxs/2 > UIPetPanel/PetSummonPanel/GoldOneBuyBtn
        UIRole/RoleIconBorder
            Player, titles = UIRoleSettingPanel/CheckBoxs/0 > UIRoleInfo/TitleBtn
            Player, the name = UIRoleSettingPanel/CheckBoxs/0 > UIRoleInfo/ChangeNameBtn
            Player, frames = UIRoleSettingPanel/CheckBoxs/0 > UIRoleInfo/ChangeIconFrameBtn
            Player, languages = UIRoleSettingPanel/CheckBoxs/2 > SystemSetting/Language/ChangeBtn
            Player, another account = UIRoleSettingPanel/CheckBoxs/2 > SystemSetting/Buttons/ChangeAccountBtn
        TaskInfoButton
            Task
        RankListBtn
            Rankings, somebody's card = UIRankPanel/First/LookBtn
        AltarBtn
            Bell, rung = UILottery/GoldLottery/LeftBtn
            Bell, ten times = UILottery/DiamondLottery/RightBtn
        ShopBtn
            Shop, something bought = ItemBg/ShopItemsPoint/0
        ShopMallBtn
            Arcade, a pack = LeftTabBtnScrollView/Grid/Gift > UIShopMallGiftPanel/Frame/View/Wrap/0/0/Buy
            Arcade, an outfit = LeftTabBtnScrollView/Grid/Skin > UIShopMallSkinPanel/Frame/View/Wrap/0/0/Buy
            Arcade, given = LeftTabBtnScrollView/Grid/Skin > UIShopMallSkinPanel/Frame/View/Wrap/0/1/GiveAskForBtnObject/GiveBtn
            Arcade, asked for = LeftTabBtnScrollView/Grid/Skin > UIShopMallSkinPanel/Frame/View/Wrap/0/4/GiveAskForBtnObject/AskForBtn
        VipBtn
            Top up, sure = VIPContent/4
            Top up, what comes with it = ViewprivilegesBtn
        SocietyBtn
            Guild, given = UIHaveJoinSocietyPanel/SocietyInfo/donation
            Guild, drinks = UIHaveJoinSocietyPanel/SocietyInfo/wine > UIWinePanel/List/Grid/3/wineIcon
            Guild, envelopes = UIHaveJoinSocietyPanel/SocietyInfo/redGift
            Guild, envelopes to send = UIHaveJoinSocietyPanel/SocietyInfo/redGift > UISocietyRedPackPanel/Dynamic/CheckBoxGroup/Send
            Guild, envelopes of members = UIHaveJoinSocietyPanel/SocietyInfo/redGift > UISocietyRedPackPanel/Dynamic/CheckBoxGroup/Player
            Guild, a member = UIHaveJoinSocietyPanel/CheckBoxs/Members > UIHaveJoinSocietyPanel/MemberScrollView/MemberMultList/1
            Guild, its tree = UIHaveJoinSocietyPanel/CheckBoxs/Activities > UIHaveJoinSocietyPanel/Activity/Dynamic/ActivityScrollView/ActivityIconMultList/1/Bg
            Guild, a fruit hung = UIHaveJoinSocietyPanel/CheckBoxs/Activities > UIHaveJoinSocietyPanel/Activity/Dynamic/ActivityScrollView/ActivityIconMultList/1/Bg > UISocietyTreePanel/RefreshBtn
            Guild, settings = UIHaveJoinSocietyPanel/SocietyInfo/Setup
            Guild, left = UIHaveJoinSocietyPanel/CheckBoxs/Members > UIHaveJoinSocietyPanel/Title/ExitSocietyBtn
        EnchantBtn
            Guests, what they give = BtnTypePanel/PVEBtn > PvePanel/godsWardBtn > UIChallengeBossPanel/Bottom/DropPreview
            Guests, all helpers = BtnTypePanel/PVEBtn > PvePanel/godsWardBtn > UIChallengeBossPanel/DamageRankPanel/RankBtn
            Guests, one helper = BtnTypePanel/PVEBtn > PvePanel/godsWardBtn > UIChallengeBossPanel/DamageRankPanel/RankBtn > UIWorldBossRankPanel/ListContent/RankListScrollView/GoodsMultList/0/RankItem
            Lighthouse, gifts = BtnTypePanel/PVEBtn > PvePanel/throneBtn > bossRewardBtn
            Lighthouse, records = BtnTypePanel/PVEBtn > PvePanel/throneBtn > LeftAnchor/Tween/replay
            The Four-Poster, a closed room = BtnTypePanel/PVEBtn > PvpPanel/teamBossBtn > UIActivityTeam/BattleBtn > 3/TeamRoomJoinBtn
            The Four-Poster, settings = BtnTypePanel/PVEBtn > PvpPanel/teamBossBtn > UIActivityTeam/BattleBtn > UITeamRoomPanel/TeamRoomCreatTeamBtn > UITeamPanel/TeamSettingBtn
            The Four-Poster, asked along = BtnTypePanel/PVEBtn > PvpPanel/teamBossBtn > UIActivityTeam/BattleBtn > UITeamRoomPanel/TeamRoomCreatTeamBtn > 1/TeamRoomInvitinginformationBtn
        UIChat/Content/ChatScrollView
            Chat, the post horn = UIChatPanel/BigHorbBtn
            Chat, faces = UIChatPanel/FaceBtn
        """;

    /// <summary>
    /// Yes is only compared with the steps of a way, which then go to Agree; No is looked for once
    /// the picture is taken. A confirmation inside a way has to be spelled in the table exactly
    /// like Yes, or it is tapped like any other button.
    /// </summary>
    private const string Yes = "HintBox/EnsureBtn", No = "UIPopUp/CancelBtn";
    /// <summary>
    /// Passed after every step, so that a page has come to rest before the next tap or the picture.
    /// A door with three steps below it, as for "Gear, strengthened", takes 4 × 1.2 = 4.8 seconds
    /// of standing.
    /// </summary>
    private const float Stands = 1.2f;

    /// <summary>Carving, hatching and ringing take their time.</summary>
    private const float LongestWork = 7;

    /// <summary>
    /// Names of last steps, without the path before them, so one entry serves several pages:
    /// CompoundBtn ends a way in the gear and another in the bag.
    /// </summary>
    private static readonly string[] Slow = ["GoldRightBtn", "GoldOneBuyBtn", "LeftBtn", "CompoundBtn", "RisingStarBtn", "BreakThroughBtn"];

    /// <summary>
    /// Needs no particular page to be open, since See and SeeFields both go home first.
    /// </summary>
    public void SeeAll()
    {
        var door = "";
        // Lines are done in the order in which they are written. "Runes, an empty site" takes the
        // runes out, and "Runes, put in" after it opens the same Inscription/1 and counts on
        // finding the bag there; swapped, it would meet a site in use.
        foreach (var line in All.Split('\n'))
        {
            // The raw string loses the indentation of its closing quotes, so doors start in the
            // first column and deeds keep four spaces. A door holds for all deeds below it until
            // the next one. "Gear, compared = A > B" becomes the name and the steps Ways/EquipBtn,
            // A, B; "Task" has no " = ", so its way is the door alone.
            if (!line.StartsWith(' '))
                door = line;
            else if (line.Trim().Split(" = ") is var deed)
                See(deed[0], [door, .. deed.Skip(1).SelectMany(static way => way.Split(" > "))]);
        }

        SeeFields();
    }

    /// <summary>
    /// The way must have at least one step, because its last one is read below; the door in front
    /// sees to that.
    /// </summary>
    private void See(string name, string[] way)
    {
        Follower.GoHome();
        foreach (var step in way)
        {
            // What Agree finds isn't asked, so the way goes on even if no question came up. Any
            // other step that can't be tapped ends it.
            if (step == Yes)
                Agree();
            else if (!Tap(step, 4))
            {
                Console.WriteLine($"       {name}: no {step}");
                // No picture is kept under this name, as it would show the wrong page. What the
                // earlier steps did remains, and SeeAll goes on with the next line.
                return;
            }

            Driver.Pass(Stands);
        }

        // Only the end of the last path counts: UILottery/GoldLottery/LeftBtn gives LeftBtn and
        // waits 7 seconds more, on top of the 1.2 already passed. A slow button in the middle of a
        // way gets no extra time.
        if (Slow.Contains(way[^1].Split('/')[^1]))
            Driver.Pass(LongestWork);
        album.Keep(name);
        // Comes after the picture, so the album shows the question and the deed is then declined.
        // Without such a box nothing is touched.
        if (Driver.FreePoint(No) is { } no)
            Driver.Touch(no);
    }

    /// <summary>Steps through each gate of the town, and looks at the map of what lies behind it.</summary>
    private void SeeFields()
    {
        Follower.GoHome();
        // The gates are sought anew each time, because the scene has changed in between and what
        // was found earlier belongs to the old one. Only the number is carried over, so the gates
        // have to come in the same order after each return. Past the last one the result is null
        // and the loop ends.
        for (var gate = 0; World.Current.Roots.SelectMany(static root => root.GetComponentsBelow<FtpFieldMap>()).ElementAtOrDefault(gate) is { } way; gate++)
        {
            // Without a player no gate can be entered, so this ends the whole round, not just this
            // gate.
            if (CharacterManager.player.Alive() is not { } player)
                return;
            // He is put onto the gate instead of walking there; the loop below waits for what
            // comes of it.
            player.Position = way.Object.Position;
            // Leaving the town isn't enough: the pause button must be within reach, too, since the
            // way back begins with it. After 100 looks it goes on regardless.
            for (var looks = 100; looks > 0 && (GameLibrary.IsMajorScene() || Driver.FreePoint("PanelBtns/Btn/Row/PauseBtn") is null); looks--)
                Driver.Pass(LookPeriod);
            // Still in town after all that waiting means that the gate didn't let him through.
            // There is nothing to quit then, and the next round moves him on from here.
            if (GameLibrary.IsMajorScene())
            {
                album.Keep($"Gate {gate + 1}, closed");
                continue;
            }

            Driver.Pass(Stands);
            album.Keep($"Field {gate + 1}");
            if (Tap("PanelBtns/Btn/Row/MapBtn"))
            {
                Driver.Pass(Stands);
                album.Keep($"Field {gate + 1}, its map");
                // The map is closed again before the pause button is wanted.
                Tap("FieldMap/backBtn");
            }

            Tap("PanelBtns/Btn/Row/PauseBtn");
            Driver.Pass(Stands);
            Tap("UIPause/QuitBattleBtn");
            // World.Current must be the town again before the next gate is sought in it. This wait
            // has a limit as well, so a scene that doesn't change can't hold up the tour forever.
            for (var looks = 100; looks > 0 && !GameLibrary.IsMajorScene(); looks--)
                Driver.Pass(LookPeriod);
            Follower.GoHome();
        }
    }
}
