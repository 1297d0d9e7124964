using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Which levels of the story play by which rule of its fights, all in one place; what a rule does stands where it is asked for. Ordinary levels have odd numbers
/// (105 is 1-3, 219 is 2-10), elite ones even. Outside the story none of them holds.
/// </summary>
public static class StoryRules
{
    private const int Step = 100, SecondChapter = 200, ThirdChapter = 300, FourthChapter = 400, LastOfChapter = 19, Bells = 9, Taste = 105, TideMark = 117;

    private static int Level => GameLibrary.dungeonId;

    private static bool IsOrdinary => Level % 2 == 1;

    public static bool IsStory => Level is > Step and < LevelNumbers.FirstNight;

    /// <summary>The first two chapters, whoever fights: for what foes and towers have from when they come, before anybody knows who steers.</summary>
    public static bool IsFirstTwo => IsStory && Level < ThirdChapter;

    /// <summary>
    /// The first two chapters teach: friends open chances, skills in the player's hand do more, and guests come for the heroes. So do the ordinary levels of the third, but for its last,
    /// while somebody steers; on auto those have rules of their own.
    /// </summary>
    public static bool IsEarly => IsFirstTwo || IsStory && Level < ThirdChapter + LastOfChapter && IsOrdinary && CharacterManager.IsSteered && HasBegun;

    /// <summary>Blows and skills reach whoever lies open from as far as the eye says, and carry their hero the last step.</summary>
    public static bool OpenOnesAreReached => IsEarly || Global.isFightGuide;

    /// <summary>Whoever fights on auto only does so from the first second on.</summary>
    private static bool HasBegun => SceneBaseManager.instance.Alive() is { battleTime: > 0 };

    /// <summary>There plain blows are soft, and what foes warn of is felt.</summary>
    public static bool IsEarlyOrdinary => IsEarly && IsOrdinary;

    /// <summary>
    /// Somebody steers in one of those. Most rules hold just then: guests swing, stand about as long whoever fights them, and show each of their acts; one leaves marked ground on one's own
    /// feet or with a skill; the last ones of a wave come by themselves or go home; and nobody thinks of the cart any more once its guest is there.
    /// </summary>
    public static bool IsPlayed => IsEarlyOrdinary && CharacterManager.IsSteered;

    /// <summary>On auto nothing drags on there: the team rests less, and a drum doesn't make foes last longer.</summary>
    public static bool IsEasedOnAuto => IsEarly && !CharacterManager.IsSteered;

    /// <summary>What the second chapter asks is whose boots were there before. In 1-9 one sees them for the first time, and they wait where the tide was.</summary>
    public static bool HasWetPrints => IsStory && Level is TideMark or > SecondChapter and < ThirdChapter;

    public static bool BootsWait => Level == TideMark;

    /// <summary>In 1-1 one has just learnt to walk and to strike: nobody runs at who shoots yet, and nobody's glow is explained.</summary>
    public static bool IsFirstLevel => Level == 101;

    /// <summary>No ordinary foe strikes whoever steers without having threatened (Monster_AI.Threat), from the first night on.</summary>
    public static bool FoesThreaten => CharacterManager.IsSteered && (Global.isFightGuide || IsFirstTwo && IsOrdinary);

    /// <summary>In the first two levels nobody is beaten who does something about it: whoever has nothing left is helped up, at the cost of a star (HelpingHand).</summary>
    public static bool IsHelpedUp => IsEarlyOrdinary && Level < 105 && CharacterManager.IsSteered;

    /// <summary>The anchors of 2-1 only go straight on, and not back again.</summary>
    public static bool RunsStraight => Level == 201;

    /// <summary>The guest of 1-4 has what one has come for.</summary>
    public static bool HasLostGloves => Level == 107;

    /// <summary>The umbrella of 1-2 is a major, and one sees it.</summary>
    public static bool HasMajorsRank => Level == 103;

    /// <summary>In 1-6 and 2-4 whoever chases has a tale of their own (ChaseTale).</summary>
    public static bool ChasesAreTales => IsFirstTwo && IsOrdinary;

    /// <summary>
    /// From 1-4 on whoever only stands and strikes has heavy hands, and somebody comes for them.
    /// </summary>
    public static bool MustLead => IsStory && Level >= 107;

    /// <summary>From 1-2 to 2-10 nobody gets past what a crowd is up to by standing there, by a held blow, or with friends alone: it goes on until whoever steers has done what it asks for (CrowdAct.Insists).</summary>
    public static bool CrowdsInsist => IsFirstTwo && Level >= 103 && IsOrdinary && !GameLibrary.autoMode;

    /// <summary>From 1-2 to the end of the second chapter friends only hold out while the player's own hero is down.</summary>
    public static bool HasToHold => IsFirstTwo && Level >= 103;

    /// <summary>From 1-3 on one can be beaten: whoever has come down to what red ground leaves falls to the next one.</summary>
    public static bool NextOneFells => IsEarlyOrdinary && Level >= 105;

    /// <summary>Whoever was beaten by a guest meets nobody else on the way back to him: up to 3-9, wherever one can lose.</summary>
    public static bool WayIsKnown => IsStory && IsOrdinary && Level is >= 103 and < ThirdChapter + LastOfChapter;

    /// <summary>From 1-4 on a guest's red ground costs more each time for who only stands there.</summary>
    public static bool StandingIsDear => IsEarlyOrdinary && Level >= 107;

    /// <summary>From 1-4 to 2-10 whoever steps off red ground has something thrown after them (HeroTeamScene.Encores).</summary>
    public static bool HasEncores => IsFirstTwo && IsPlayed && MustLead;

    /// <summary>From 1-5 on red ground is to be feared.</summary>
    public static bool BitesAreDeep => IsEarlyOrdinary && Level > 107;

    /// <summary>Up to 3-9 each act of a guest is a lesson: nobody gets past its marks, and who has left them finds him tender.</summary>
    public static bool ActsAreLessons => IsStory && Level < ThirdChapter + LastOfChapter;

    /// <summary>Whoever leaves a guest to auto in the midst of a fight is rid of him no sooner than by playing. Where all stars are won nobody has to.</summary>
    public static bool AutoTakesItsTime => IsStory && IsOrdinary && Level < ThirdChapter + LastOfChapter && GameLibrary.LevelStar(Level) < 3;

    /// <summary>There each blow that counts takes something that one sees from a guest's bar, and its number says how much.</summary>
    public static bool BitesAreSeen => IsPlayed || Global.isFightGuide && CharacterManager.IsSteered;

    /// <summary>Whoever steers sees each guest alone as he comes (BossChuChang).</summary>
    public static bool GuestsAreShown => (IsEarlyOrdinary || IsLaterOrdinary) && CharacterManager.IsSteered;

    /// <summary>Whoever steers has a bell at home that helps who is nearly beaten, if it is awake (HomeBell). In elite levels one is on one's own.</summary>
    public static bool HasBell => IsStory && IsOrdinary && CharacterManager.IsSteered;

    /// <summary>Each of the first nine chapters wakes a bell at home as its last guest comes there.</summary>
    public static int BellsAwake => Enumerable.Range(1, Bells).Count(static bell => Level > (bell + 1) * Step || GameLibrary.LevelIsPass(bell * Step + LastOfChapter));

    /// <summary>
    /// The bell of this chapter, while it sleeps: it hums in its sleep in the last level, when the player asks for it, and so one feels what one is after. The first one does so
    /// once before, so that one wants it (<see cref="BellIsTasted"/>).
    /// </summary>
    public static int BellInItsSleep => Level / Step is > 0 and <= Bells and var bell && bell == BellsAwake + 1 && (BellIsAsked || BellIsTasted) ? bell : 0;

    /// <summary>The first bell hums by itself as soon as many foes stand there: they dance, whoever plays strikes, and knows what all the guests are for.</summary>
    public static bool BellIsTasted => Level == Taste && BellsAwake == 0;

    public static bool BellIsAsked => Level % Step == LastOfChapter;

    /// <summary>The first guest after that hears it as he comes, and has to do what it asks for: one sees what that is. Else 0.</summary>
    public static int NewBell => BellsAwake > 0 && Level == (BellsAwake + 1) * Step + 1 ? BellsAwake : 0;

    /// <summary>In 1-7 and 3-4 one drives the cart home, through whoever stands in the way.</summary>
    public static bool CartIsDriven => Level is 113 or 307 && CharacterManager.IsSteered;

    /// <summary>On Anchor Isle and in the Clockwood guests are bolder: what they do meets their own people, too, if the player has stepped aside, and nobody rests while they strike him, from however far away.</summary>
    public static bool GuestsAreBold => IsEarlyOrdinary && Level > SecondChapter;

    /// <summary>In the Clockwood heroes clear a wave with one great skill: so its foes come at whoever steers sooner, and more of them.</summary>
    public static bool WavesPress => IsEarlyOrdinary && Level > ThirdChapter;

    /// <summary>From 1-3 on who steers knows what marked ground is, and pays more for it. Only who has got away from it themselves finds a guest off guard.</summary>
    public static bool MarksAreKnown => IsEarlyOrdinary && Level >= 105;

    /// <summary>From 1-2 on a wave's red ground costs more each time for who hasn't taken a step since the last, and nobody helps them up: nobody wins by standing in it.</summary>
    public static bool WavesBite => MustLead || IsEarlyOrdinary && !IsFirstLevel;

    /// <summary>What goes wrong in a guest's own trick costs a clear bite from the first level to 3-9. The last guests of the first two chapters ask enough.</summary>
    public static bool SlipsBite => IsPlayed && !IsSummit;

    /// <summary>From 1-5 on it may cost more.</summary>
    public static bool SlipsAreDear => IsFirstTwo && IsPlayed && Level > 107 && !IsSummit;

    /// <summary>Up to 1-3 one learns that.</summary>
    public static bool IsFirstSwing => Level <= 105;

    /// <summary>From 1-3 to the end of the second chapter a guest is after whoever steers and hasn't left his marks.</summary>
    public static bool GuestsAreAfterOne => MarksAreKnown && IsFirstTwo;

    /// <summary>The last guests of the first two chapters ask for all that was learnt there.</summary>
    public static bool IsSummit => IsEarly && Level % Step == LastOfChapter;

    /// <summary>The second of them: there is nothing left to learn about marked ground.</summary>
    public static bool IsSecondSummit => IsSummit && Level > SecondChapter;

    /// <summary>Who steers before the last guests of the first three chapters pays more for ground that was marked.</summary>
    public static bool MarksAreSteep => IsStory && Level <= ThirdChapter + LastOfChapter && Level % Step == LastOfChapter && CharacterManager.IsSteered;

    /// <summary>From the third chapter on a guest without acts tires after his trick.</summary>
    public static bool GuestsTire => IsStory && Level > ThirdChapter;

    /// <summary>An ordinary level from the fourth chapter on: a walk or a chase with somebody at its end, but not the chapter's last.</summary>
    public static bool IsLaterOrdinary => IsStory && Level > FourthChapter && IsOrdinary && Level % Step < LastOfChapter
        && SceneBaseManager.instance.Alive()?.sceneType is SceneType.KM or SceneType.ES;

    /// <summary>From there on nobody's blows end a guest before he has shown what he does, while somebody steers. Whoever is slow gets no help.</summary>
    public static bool LaterGuestsKeepTime => IsLaterOrdinary && CharacterManager.IsSteered;

    /// <summary>From ground to ground heroes run. Elite levels from the fourth chapter on are measured by those who have caught their breath on the way.</summary>
    public static bool HasHaste => IsStory && (Level < FourthChapter || IsOrdinary);

    /// <summary>Up to 1-5 fights explain what happens in them for the first time.</summary>
    public static bool ExplainsFirstTimes => Level <= 109;
}
