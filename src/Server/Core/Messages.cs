/*
 * Gives names to the numbers by which the game and the server tell messages apart, and works out
 * which number answers which request. The number fills the second four bytes of a frame, where
 * Session.Take reads it and Session.Send writes it. Replies leads from a number in Ask to that of
 * its reply: To computes it, while IsAwaited tells whether the game waits for it. The two look at
 * separate collections, so To returns a number even for a request that needs no reply. Both
 * collections are filled once and only read here, so the calls can come in any order.
 */
namespace Harbour.Server;

/// <summary>What the game asks, as far as the server answers it.</summary>
internal static class Ask
{
    /// <summary>
    /// Below Replies.Distance the reply takes the next number: 529 is answered with 530. A new
    /// request down here must therefore leave the number behind it free.
    /// </summary>
    public const int EnterGame = 529;
    public const int CreatePlayer = 1001;
    public const int PlayerLogin = 1003;
    /// <summary>
    /// The reply is 1371, which is also Say.SettlingGifts, so one number serves the answer and the
    /// unasked message. Changing only one of the two constants would part them.
    /// </summary>
    public const int SettlingGifts = 1370;
    public const int TakeSettlingGift = 1372;
    public const int UnlockIcons = 3001;
    public const int Badges = 3016;
    /// <summary>
    /// The reply lies in front of the request here: Replies.Irregular leads to 3012, where the rule
    /// for low numbers would give 3014.
    /// </summary>
    public const int ChapterProgress = 3013;
    /// <summary>
    /// Replies.Unanswered holds this by name, so IsAwaited gives false for it, though To would
    /// still return 3019.
    /// </summary>
    public const int SeenBadge = 3018;
    public const int Ping = 8211;
    /// <summary>
    /// Plain subtraction would give 8226 - 8192 = 34. The entry in Replies.Irregular leads to
    /// Say.SceneEntered, 32, instead.
    /// </summary>
    public const int ChangeScene = 8226;
    public const int SceneLoaded = 8448;
    public const int Walk = 8449;
    public const int Turn = 8455;
    public const int Rankings = 8464;
    public const int Like = 8468;
    public const int TalkTo = 8480;
    /// <summary>
    /// Subtracting the distance gives 289, the number of Say.Talk, but the game doesn't wait for
    /// it. Replies.Unanswered lists this request as the bare number 8481, so a change here has to
    /// be made there too.
    /// </summary>
    public const int TalkOn = 8481;
    public const int MainTask = 8482;
    /// <summary>
    /// 8483 - 8192 = 291, which is Say.TaskStates: the answer and the unasked message share a
    /// number.
    /// </summary>
    public const int TaskStates = 8483;
    public const int LevelTask = 8488;
    public const int Gathered = 8489;
    public const int Calmed = 8490;
    public const int AtPlace = 8491;
    public const int TakeDaysReward = 8493;
    public const int DaysPoints = 8495;
    public const int Titles = 8512;
    public const int WearTitle = 8513;
    public const int ArenaBest = 8515;
    /// <summary>
    /// Not awaited. Its computed number, 8528 - 8192 = 336, is the one under which Bounties is
    /// answered.
    /// </summary>
    public const int NewBounties = 8528;
    public const int Bounty = 8529;
    public const int TaskWants = 8531;
    /// <summary>
    /// Answered with 336 through Replies.Irregular, not with 8532 - 8192 = 340.
    /// </summary>
    public const int Bounties = 8532;
    public const int DailyTasks = 8533;
    public const int SideTasks = 8534;
    public const int TakeSideReward = 8535;
    /// <summary>
    /// Replies.Unanswered holds this as the bare number 8496, so the game isn't taken to wait. The
    /// computed number, 304, is that of Say.Strikes.
    /// </summary>
    public const int Strike = 8496;
    public const int Wound = 8497;
    public const int Rise = 8501;
    public const int PlaceUsed = 8543;
    public const int CheckAccount = 8704;
    public const int Rename = 9220;
    public const int Portrait = 9221;
    public const int Quit = 9224;
    public const int Bag = 9473;
    public const int SellThings = 9474;
    public const int UseThing = 9475;
    public const int BuyEnergy = 9476;
    public const int ShopGoods = 9477;
    public const int BuyGood = 9478;
    public const int NewGoods = 9479;
    public const int Ring = 9480;
    public const int Bells = 9481;
    public const int BuyThing = 9483;
    public const int SpendDiamonds = 9485;
    public const int Heroes = 9488;
    public const int LineUp = 9490;
    public const int CallHero = 9491;
    public const int HeroStar = 9492;
    public const int HeroLevel = 9503;
    public const int FightAttributes = 9508;
    public const int BuyOutfit = 9509;
    public const int WearOutfit = 9510;
    public const int MainHero = 9511;
    public const int HeroAttributes = 9512;
    public const int HeroGrade = 9513;
    public const int HeroPassive = 9514;
    public const int Friends = 9521;
    public const int Letters = 9536;
    public const int ReadLetter = 9537;
    public const int EmptyLetter = 9538;
    public const int DeleteLetter = 9539;
    public const int UnreadLetters = 9540;
    public const int ChangeLetters = 9541;
    public const int GoldChanges = 9568;
    public const int ChangeGold = 9569;
    /// <summary>
    /// The reply is 9584 - 8192 = 1392, one below Say.ChatLine, so the answer to a line and a line
    /// sent unasked stay apart.
    /// </summary>
    public const int ChatLine = 9584;
    public const int PlayerCard = 9531;
    public const int FindMatch = 9600;
    public const int MatchBegins = 9601;
    public const int EndMatch = 9603;
    public const int CourtRecord = 9605;
    public const int StageOpponents = 9616;
    public const int EnterStage = 9617;
    public const int StageBegins = 9618;
    public const int EndStage = 9619;
    public const int StageAgain = 9620;
    public const int StageLog = 9621;
    public const int Lighthouse = 9624;
    public const int EnterFloor = 9625;
    public const int EndFloor = 9626;
    public const int CollectRent = 9627;
    public const int FloorGifts = 9628;
    public const int TakeFloorGift = 9629;
    public const int Chapters = 9728;
    public const int Levels = 9729;
    public const int EnterLevel = 9730;
    public const int StartFight = 9731;
    public const int EndFight = 9732;
    public const int OpenChest = 9733;
    public const int Sweep = 9734;
    public const int Supplies = 9735;
    public const int EnterSupplies = 9736;
    public const int EndSupplies = 9738;
    public const int SweepSupplies = 9739;
    public const int ResetElite = 9740;
    public const int LevelLoaded = 9741;
    public const int GuideStep = 9746;
    public const int GuideBegins = 9748;
    public const int Mounts = 9808;
    public const int Ride = 9809;
    public const int UseMount = 9812;
    public const int LeaveMount = 9813;
    public const int LargeGuests = 9840;
    public const int EnterGuest = 9841;
    public const int StartGuest = 9842;
    public const int EndGuest = 9843;
    public const int GuestRankList = 9844;
    public const int GuestHelper = 9845;
    public const int GuestHealth = 9846;
    public const int GuestRanks = 9847;
    public const int GuestHonours = 9848;
    public const int Advice = 9856;
    public const int TakePurchase = 9872;
    public const int TwicePacks = 9874;
    public const int TakeTwice = 9875;
    public const int FundStates = 9876;
    public const int TakeFromFund = 9877;
    public const int FirstTopUpGift = 9878;
    public const int VipGift = 9880;
    public const int EverydayTopUps = 9881;
    public const int TakeEverydayTopUp = 9882;
    public const int LevelParcels = 9883;
    public const int TakeLevelParcel = 9884;
    public const int SumOfTopUps = 9885;
    public const int TakeForTopUps = 9886;
    public const int SumOfSpending = 9887;
    public const int TakeForSpending = 9888;
    public const int MonthCard = 9889;
    public const int TakeMonthCard = 9890;
    public const int ForeverCard = 9891;
    public const int TakeForeverCard = 9892;
    public const int DaysInRow = 9893;
    public const int TakeDaysInRow = 9894;
    public const int TopUpPages = 9895;
    public const int Rested = 9984;
    public const int Breakwater = 10000;
    public const int ManBreakwater = 10001;
    public const int WaveComes = 10002;
    public const int EndWave = 10003;
    public const int TakeWavePresent = 10005;
    public const int RunePage = 10016;
    public const int RuneBag = 10017;
    public const int OpenRuneSite = 10018;
    public const int PutRuneIn = 10019;
    public const int TakeRuneOut = 10020;
    public const int RunePages = 10021;
    public const int BuyRunePage = 10022;
    public const int NameRunePage = 10023;
    public const int TurnRunePage = 10024;
    public const int SellRunes = 10025;
    public const int BuyRune = 10026;
    public const int ChangeRune = 10027;
    public const int RunesForPage = 10028;
    public const int UseRunePage = 10029;
    public const int Carvings = 10030;
    public const int Carve = 10031;
    public const int Gear = 10240;
    public const int StrengthenGear = 10242;
    public const int Enchant = 10243;
    public const int WearGear = 10244;
    public const int NameLoadout = 10245;
    public const int Loadouts = 10246;
    public const int CombineGear = 10248;
    public const int GearChoices = 10249;
    public const int KeepGearChoices = 10256;
    public const int CombineAllGear = 10257;
    public const int CombinePowder = 10258;
    public const int PowderChoices = 10259;
    public const int KeepPowderChoices = 10260;
    public const int CombineAllPowder = 10261;
    public const int ForgeGear = 10262;
    public const int ForgeStone = 10263;
    public const int MakeMaterial = 10264;
    public const int HeroPower = 10274;
    public const int Eat = 9552;
    public const int Stamps = 9553;
    public const int Stamp = 9554;
    public const int StampBox = 9555;
    public const int MakeUpStamp = 9556;
    public const int TakeTimeGift = 9558;
    public const int Achievements = 10496;
    public const int AchievementLevelReward = 10497;
    public const int AchievementReward = 10498;
    public const int Welfare = 10501;
    public const int TakeFund = 10502;
    /// <summary>
    /// Still answered by subtraction, 10512 - 8192 = 2320; the rule changes at 10522.
    /// </summary>
    public const int TimeGifts = 10512;
    /// <summary>
    /// The first number of the band from 10522 to 10546, in which the reply is again the next
    /// number: 10523, not 2330.
    /// </summary>
    public const int Shared = 10522;
    public const int Share = 10524;
    public const int Combine = 10528;
    public const int BreakDown = 10530;
    public const int CancelMatch = 10532;
    public const int RedFlags = 10534;
    public const int FloorRecords = 10541;
    public const int WatchFloor = 10543;
    /// <summary>
    /// Beyond the band, subtraction holds again: 12804 - 8192 = 4612.
    /// </summary>
    public const int UnlockTasks = 12804;
    public const int UnlockGift = 12805;
    public const int MayBuy = 12944;
    public const int MallOffers = 13060;
    public const int BuyInMall = 13061;
    public const int LoginGifts = 13064;
    public const int TakeLoginGift = 13065;
    public const int LevelGifts = 13072;
    public const int TakeLevelGift = 13073;
    public const int FeatureOthers = 13074;
    public const int Followed = 13330;
    public const int RedToDiamonds = 13392;
    /// <summary>
    /// From 36864 on the reply is the next number, here 37397, unless Replies.Irregular says
    /// otherwise.
    /// </summary>
    public const int FeedPet = 37396;
    public const int LockPet = 37398;
    public const int PerchPet = 37400;
    public const int UnperchPet = 37408;
    public const int HatchPets = 37410;
    public const int Eggs = 37412;
    public const int FreePet = 37414;
    public const int AwakenPet = 37424;
    public const int Pets = 37427;
    public const int RenamePet = 37429;
    public const int PetSupplies = 37431;
    public const int LeadingPet = 37433;
    public const int HeroBaseAttributes = 37437;
    /// <summary>
    /// An exception among the high numbers: Replies.Irregular leads to 37450, eleven further on,
    /// and not to 37440. PetSkill and WhatPetLeaves are answered eleven further on as well.
    /// </summary>
    public const int TrainPet = 37439;
    public const int PetTrainingAnew = 37451;
    public const int PetStar = 37453;
    public const int PetSkill = 37455;
    public const int PetTrainings = 37467;
    public const int KeepPetTraining = 37469;
    public const int WhatPetLeaves = 37471;
    public const int FirstBonuses = 37487;
    public const int ResetFirstBonuses = 37489;
    public const int Festival = 37491;
    public const int TakeFestivalReward = 37493;
    public const int BuyBargain = 37495;
    public const int FestivalPrizes = 37497;
    public const int TakeFestivalPrize = 37499;
    public const int RecentLines = 37503;
}

/// <summary>What the server says unasked.</summary>
internal static class Say
{
    public const int Kick = 22;
    /// <summary>
    /// Replies.Irregular refers to this constant, so changing it also changes the reply to
    /// Ask.ChangeScene.
    /// </summary>
    public const int SceneEntered = 32;
    public const int OthersLeft = 259;
    public const int OthersCame = 260;
    public const int PlayerInfo = 261;
    public const int Moved = 262;
    public const int Ready = 264;
    public const int InfoWords = 273;
    public const int Talk = 289;
    public const int TaskStates = 291;
    public const int TaskReward = 294;
    public const int TaskNotice = 295;
    public const int TaskWants = 300;
    public const int DaysPoints = 303;
    public const int Strikes = 304;
    public const int Wounded = 305;
    public const int Fallen = 306;
    public const int FoeStrikes = 307;
    public const int Calmed = 310;
    public const int Titles = 320;
    public const int ArenaBest = 323;
    /// <summary>
    /// Replies.Irregular repeats this value as a plain 336 for Ask.Bounties, so a change here
    /// doesn't carry over to that reply.
    /// </summary>
    public const int Bounties = 336;
    public const int DailyTasks = 341;
    public const int SideTasks = 342;
    public const int QueuePlace = 1026;
    public const int ItemCounts = 1290;
    public const int AccountLevel = 1314;
    public const int NewHeroes = 1315;
    public const int SettlingGifts = 1371;
    public const int HeroAttributes = 1320;
    public const int ChatLine = 1393;
    public const int PetShown = 1617;
    public const int NewMounts = 1619;
    public const int Purchase = 1681;
    public const int Gear = 2048;
    public const int HeroPower = 2082;
    public const int Achievement = 2313;
    public const int ChapterProgress = 3012;
    public const int Badges = 3017;
    public const int Opened = 4611;
    public const int ChapterDone = 5120;
    /// <summary>
    /// Lies among the numbers of requests, right behind Ask.ChangeLetters, but isn't the reply to
    /// it: that is 9541 - 8192 = 1349.
    /// </summary>
    public const int NewLetter = 9542;
    public const int PetBorn = 37426;
    public const int PetSupplies = 37432;
}

/// <summary>Knows which reply the game waits for after each request, also of features that the server doesn't have yet.</summary>
internal static class Replies
{
    /// <summary>
    /// Serves twice in To: as the amount subtracted from a request, and as the bound below which
    /// nothing is subtracted. Without that bound, low requests would get negative replies, such as
    /// 529 - 8192 = -7663.
    /// </summary>
    private const int Distance = 8192;

    /// <summary>Requests whose reply lies neither behind them nor at the usual distance.</summary>
    private static readonly Dictionary<int, int> Irregular = new()
    {
        [Ask.Ping] = 19, [Ask.ChangeScene] = Say.SceneEntered, [Ask.ChapterProgress] = Say.ChapterProgress, [Ask.Bounties] = 336, [37134] = 37136,
        [37150] = 37152, [37166] = 37168, [37439] = 37450, [37455] = 37466, [37471] = 37482,
    };

    /// <summary>Requests after which the game doesn't wait.</summary>
    private static readonly HashSet<int> Unanswered =
    [
        300, Ask.SeenBadge, Ask.Walk, Ask.Turn, 8480, 8481, 8488, 8489, 8490, 8491, 8493, 8496, 8497, 8500, Ask.ArenaBest, 8528, 8529,
        8531, 8543, Ask.Quit, 9484, 9745, Ask.GuideBegins, 9984, 10536, 12292, 12293, 16383, 20486, 20487, 20489,
        37485, 37501,
    ];

    /// <summary>
    /// The exceptions must be looked up first, because their numbers also fall into the ranges
    /// below. Numbers under 8192, from 10522 to 10546, and from 36864 on then get the next number;
    /// the rest get the one 8192 lower. So 10521 gives 2329, 10522 gives 10523, 10546 gives 10547,
    /// and 10547 gives 2355. No number is turned down: an unknown one gets a reply by the same
    /// ranges.
    /// </summary>
    public static int To(int request) =>
        Irregular.TryGetValue(request, out var reply) ? reply
        : request is < Distance or (> 10521 and < 10547) or > 36863 ? request + 1
        : request - Distance;

    /// <summary>
    /// Only the listed exceptions give false, so a number that nobody has named counts as awaited.
    /// A new request after which the game goes on without a reply has to be added to Unanswered.
    /// </summary>
    public static bool IsAwaited(int request) => !Unanswered.Contains(request);
}
