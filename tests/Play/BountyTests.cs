/*
 * Works through bounties 1 to 30 with a strong hero and gathers those that stay open, so that one
 * run names them all at the end. For each, Take puts the bounty on the server's board and has the
 * game ask for it; then GoOn is called again and again, with half a second of play in between.
 * GoOn does one thing per call and keeps no state of its own, apart from the Space key, which may
 * stay pressed between calls.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using TaskKind = Harbour.Game.TaskKind;

namespace Harbour.Play.Tests;

/// <summary>Each bounty is done the way its button leads: the hero goes there by themselves, and the player does what there is to do.</summary>
public sealed class BountyTests : Journey
{
    private const int Bounties = 30;
    private const float Reach = 2.5f, Sight = 12, Longest = 300;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static EveryTaskData? Bounty => EveryTaskModel.Instance.itList.FirstOrDefault();

    private static CharacterState? Hero => CharacterManager.playerCS.Alive();

    [Fact]
    public void All_can_be_done()
    {
        Begin();
        Play(Newcomer);
        Server.Do(playerData.GetInstance().selfData.playerId, static turn =>
        {
            (turn.Of<Belongings>().Level, turn.Of<Errand>().Task) = (80, 620);
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                (hero.Level, hero.Star, hero.Grade) = (80, 5, 12);
        });
        End();

        Begin();
        Play(Return + "\npass 2");
        var open = new List<string>();
        for (var id = 1; id <= Bounties; id++)
        {
            Take(id);
            // Bounty is read anew in each round, so the loop sees progress that came from the
            // server. It ends when the state is no longer Accept, when the list is empty, or after
            // 300 seconds.
            for (var end = Time.RealSeconds + Longest; Time.RealSeconds < end && Bounty is { state: (int)TaskProgress.Accept } bounty; Host.Run(0.5f))
                GoOn(bounty);
            // The last blow may have completed the bounty with Space still down, and the next one
            // must not begin that way.
            Hands.Release(Key.Space);
            if (Bounty?.state != (int)TaskProgress.Complete)
                open.Add($"{id} {Bounty?.taskName}: {Bounty?.countIndex} of {Bounty?.count}, {World.Current.SceneName}, {Hero?.Object.Position}");
        }

        Assert.True(open.Count == 0, string.Join("\n", open));
    }

    private void Take(int id)
    {
        // The whole list is replaced by this one bounty, which is why Bounty can simply take the
        // first entry.
        Server.Do(playerData.GetInstance().selfData.playerId, turn =>
            turn.Of<Board>().List = [new Bounty { Id = id, Stars = 1, State = TaskState.Accepted }]);
        MessageController.Instance.Send(MessageID.common_ask_offer_reward_mission_req, C2SMessageType.Active);
        Host.Run(0.2f);
        Assert.Equal(id, Bounty?.id);
    }

    /// <summary>Hands over what was brought, strikes who is near, or lets the hero go there.</summary>
    private void GoOn(EveryTaskData bounty)
    {
        if (Hero is not { isDie: false } hero)
            return;
        if (Control.GetUIObject(UIPanelID.UITaskUseItemPanel) != null)
        {
            Play("tap UITaskUseItemPanel/Btn\npass 1");
            return;
        }

        // One walks up to whom one looks for, and strikes back at others.
        var foes = bounty.type == TaskKind.Kill && SceneBaseManager.instance.Alive() is { } field ? field.enemy.Where(static foe => foe != null && !foe.isDie) : [];
        // The limit depends on the foe: at a distance of 8 a wanted one is chosen (below 12),
        // while another is left alone (not below 2.5). The nearest of those that remain is taken.
        if (foes.Where(foe => Away(foe) < (foe.Serial() == bounty.taskTarget ? Sight : Reach)).MinBy(Away) is { } near)
        {
            TaskAutoTraceManager._instance!.StopTaskAutoFindWay();
            if (Away(near) > Reach)
                Host.RunUntil(() =>
                {
                    hero.pm!.Move(near.Object.Position - hero.Object.Position, false);
                    return near.isDie || Away(near) <= Reach;
                }, 5);
            Hands.Press(Key.Space);
            return;
        }

        Hands.Release(Key.Space);
        // A walk or a collecting under way is left to finish; otherwise it would be started over
        // at each call.
        if (TaskAutoTraceManager._instance.Alive() is { IsTaskOperation: false } && !TaskManager.Single().isCollecting)
            UIActivitiesManager.Instance.RewardTaskOperate(bounty);
    }

    private static float Away(CharacterState foe) => Vector3.Distance(foe.Object.Position, Hero!.Object.Position);
}
