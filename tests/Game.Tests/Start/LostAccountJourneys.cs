/*
 * Plays whole games and checks where a player ends up when his key, name, token, deletion or
 * backend lets him down. A journey that needs a service to misbehave replaces it while the game is
 * composed, by way of Intercept, Failing or a Keyring, and names the failure it provokes in
 * Expect. From then on it acts through the game's services or by tapping on words, and waits with
 * StepUntil or See for what comes of it. Games started one after the other on the same folder
 * stand for later starts of one device, so the earlier one is closed first.
 */
using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Kit;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Helpdesk;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.App.Start;
using Fieldmark.Game.Tests.App;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Grpc.Core;
using Xunit;
using Deck = Fieldmark.Client.PlayerState.Deck;

namespace Fieldmark.Game.Tests.Start;

/// <summary>Ways to lose an account, or to be left standing without a word.</summary>
public sealed class LostAccountJourneys : IDisposable
{
    /// <summary>
    /// xUnit builds this class anew for each test case, so no journey finds the files that another
    /// left.
    /// </summary>
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    /// <summary>
    /// Three starts on one folder differ only in what the keyring answers. The first game's player
    /// is kept as "real", the second start is refused the key and has to make another account, and
    /// the third gets the key again and must offer both.
    /// </summary>
    [Fact]
    public void An_account_that_was_locked_in_is_offered_again_beside_the_one_made_meanwhile()
    {
        // One instance serves all three games, so setting Answers between two of them changes what
        // the next start is told.
        var keyring = new Keyring();
        string real;
        using (var game = Start())
        {
            game.GoHome();
            real = PlayerOf(game);
        }

        keyring.Answers = Keyring.Answer.Refusal;
        using (var game = Start().Expect("saved_account_locked"))
        {
            game.Tap("Carry on");
            game.GoHome();
            Assert.NotEqual(real, PlayerOf(game));
        }

        keyring.Answers = Keyring.Answer.Key;
        using var again = Start();
        // Picked by its account id, since two options are listed and the player just made during
        // the refusal would be the wrong one.
        var option = again.See<AccountOptionViewModel>(option => option.Model?.AccountId == real);
        Assert.Equal(2, again.Seen<AccountOptionViewModel>().Count());
        again.Tap(option);
        again.StepUntil(() => again.IsHome);
        Assert.Equal(real, PlayerOf(again));

        TestGame Start() => TestGame.Play(_machine.Path, replace: keyring.Register, player: Player.PastAcademy, isElsewhere: true);
    }

    [Fact]
    public void Whoever_moves_to_another_backend_is_new_there_and_is_not_told_that_it_has_lost_the_account()
    {
        using var game = TestGame.AtHome();
        // The configuration of the backend that is already running. Below, the same servers are
        // listed under the name "other", so the backend still has the account and only the name of
        // the cluster changes. The quotes keep the replacement to that whole name.
        var own = BackendAddress.OnThisMachine(game.Backend!.GrpcPort, game.Backend.FilePort).Configuration;
        game.Client.Override(own, own.Replace("\"local\"", "\"other\""));
        game.Get<ILocalGameDataService>().SetCluster("other");
        game.Get<INavigationService>().PushState("/init", new Parameters { { "forceReload", true } });
        // Waits for the right outcome or the wrong one, so that the wrong one fails at the
        // assertion below instead of using up the wait.
        game.StepUntil(() => game.Shows("Kick off") || game.Shows("Your account isn’t there"), "A way to begin");
        Assert.True(game.Shows("Kick off"));
    }

    [Fact]
    public void An_account_whose_name_did_not_come_is_asked_for_it_when_the_list_opens_again()
    {
        // The interceptor reads this at each call, so the trouble can be switched while the game
        // runs. It is off on the way home, where the name is needed for comparison.
        var hasTrouble = false;
        using var game = TestGame.AtHome(replace: services => services.Intercept<IAuthApi>((name, answer) =>
            hasTrouble && name == "GetLinksForUser" ? Observable.Throw<GetLinksForUserResponse>(new IOException("No name.")) : answer))
            .Expect("No name.");
        var name = game.First(game.Get<IProfileService>().PlayerProfile).DisplayName;

        hasTrouble = true;
        game.Get<INavigationService>().PushState("/init", new Parameters { { "forceAccountPicking", true } });
        game.See("Your accounts");
        // Right after the list opens the name would be missing in any case; half a second gives
        // the failed answer time to arrive before its absence is checked.
        game.Step(0.5);
        Assert.False(game.Shows(name));
        // The line is mended before the list is opened again. A game that kept the failed answer
        // instead of asking anew would never show the name.
        hasTrouble = false;
        game.Tap(game.Seen<Popup>().Single().CloseButton);
        game.Tap("Choose your account");
        game.See(name);
    }

    [Fact]
    public void A_copied_folder_is_the_same_home_on_a_machine_with_a_keyring_and_on_one_without()
    {
        string player;
        Deck edited;
        using (var game = TestGame.AtHome(folder: _machine["played"], replace: new Keyring().Register))
        {
            player = PlayerOf(game);
            // So far nobody but this device knows of it.
            var decks = game.Get<IDecksService>();
            edited = game.First(decks.OnDecksChanged.Where(all => all.Count > 0)).First(deck => deck.CardIds.Count > 0);
            // Takes the last card out of the deck, so the 19 cards awaited further down mean that
            // it had 20 before.
            decks.RemoveCard(edited.Id, edited.CardIds[^1], edited.Season);
            // The copy below must hold the edit, so nothing may still be waiting to be written.
            game.StepUntil(() => game.Runtime.Saves.AreDone);
            // Copied while the game still runs, so "killed" is what a game leaves that never
            // closed, while "played" also goes through an orderly end.
            DamagedFolder.Copy(_machine["played"], _machine["killed"]);
        }
        // The copy meets a new keyring that has never seen it, and the folder itself meets none,
        // though it was played with one. Each is started twice, as the second start depends on
        // what the first one wrote. The new keyring is made once, so both starts of "killed" share
        // it.
        foreach (var (home, keyring) in new[] { ("killed", new Keyring()), ("played", null) })
            for (var start = 1; start <= 2; start++)
            {
                using var game = TestGame.AtHome(folder: _machine[home], replace: keyring == null ? null : keyring.Register);
                Assert.Equal(player, PlayerOf(game));
                game.StepUntil(
                    () => game.Kept.Decks.Single(deck => deck.Id == edited.Id && deck.Season == edited.Season).CardIds.Count == 19,
                    "The edit on the backend");
            }
    }

    [Fact]
    public void A_deletion_ends_also_when_nothing_can_be_written_and_the_help_desk_forgets_the_player()
    {
        using var game = TestGame.AtHome(folder: _machine.Path).Expect("saved_data_not_written");
        var chat = Path.Join(_machine["client"], HelpdeskChat.FileName);
        game.Get<HelpdeskChat>().Ask("Where is my goalkeeper?");
        // Both are awaited: the conversation has to be on the disk so that there is something to
        // forget, and no write may be under way when the way is blocked below.
        game.StepUntil(() => File.Exists(chat) && game.Runtime.Saves.AreDone);
        // A directory of this name can't be opened as a file, so a save that goes by way of it
        // fails with the expected "saved_data_not_written". The conversation has a file of its
        // own, which can still be changed.
        Directory.CreateDirectory(Path.Join(_machine["client"], "savedata.sav.new"));

        game.First(game.Get<IProfileService>().DeleteAccount());
        // Looks at the file itself and not at the chat in memory, because what stays on the disk
        // is what the next player of this device would find.
        game.StepUntil(() => !File.ReadAllText(chat).Contains("goalkeeper"), "The end of the conversation");
    }

    /// <summary>The other window's player hears of it, and begins anew like anybody who has never played.</summary>
    [Fact]
    public void An_account_that_was_deleted_in_another_window_leads_to_the_first_button_without_another_word()
    {
        using var game = TestGame.AtHome(Player.New, _machine.Path).Expect("account_deleted");
        var told = new List<string?>();
        // Subscribed before the other window deletes the account, so that no report is missed.
        game.Get<IErrorService>().ReportedError.Subscribe(error => told.Add(error.Code));
        using (var other = game.PlayTwice())
        {
            other.StepUntil(() => other.IsHome);
            other.First(other.Get<IProfileService>().DeleteAccount());
        }
        game.See("This account is gone");
        game.Tap("Start again");
        game.See("Kick off");
        // A message or a change of screen that comes late would show within these two seconds,
        // which is why the button is looked for once more.
        game.Step(2);
        Assert.True(game.Shows("Kick off"));
        // Any other code fails here; an empty list would pass, since the message on the screen was
        // checked above.
        Assert.All(told, code => Assert.Equal("account_deleted", code));
        Assert.Empty(game.First(game.Get<IFtueService>().FtueStagesCompleted));
    }

    /// <summary>Meanwhile the game has learnt from other calls that the account is gone.</summary>
    [Fact]
    public void A_deletion_whose_answer_was_lost_ends_like_any_other()
    {
        // The interceptor below needs the game for which it is being composed, and "game" can't be
        // used inside its own initialiser. This variable can, and it is set by the time somebody
        // deletes the account.
        TestGame? playing = null;
        // Calls other than DeleteAccount pass through. For that one, SelectMany waits until the
        // real deletion has answered, so the account is gone at the backend before the failure is
        // made up.
        using var game = playing = TestGame.AtHome(replace: services => services.Intercept<IAuthApi>((name, answer) =>
            name != "DeleteAccount" ? answer : ((IObservable<Unit>)answer!).SelectMany(_ =>
            {
                var authentication = playing!.Get<IRequestAuthentication>();
                authentication.ClearAccessToken();
                // The error is held back until the missing token has been announced. Thrown at
                // once, it could reach the game before the game had learnt that the account is
                // gone.
                return authentication.AuthTokenChanged.Where(token => token == null).Take(1)
                    .SelectMany(_ => Observable.Throw<Unit>(new ClientException(ErrorCodes.NetworkError, "The answer was lost.")));
            }))).Expect("account_deleted");
        game.Get<INavigationService>().PushState("/frontend/confirm-account-delete-popup", new Parameters { { "Dialog", true } });
        game.Tap("Delete");
        // "Start again" belongs to the message about an account deleted elsewhere. It ends the
        // wait too, so that the assertion below can fail on it promptly.
        game.StepUntil(() => game.Shows("Kick off") || game.Shows("Start again"), "The start");
        game.Step(1);
        Assert.True(game.Shows("Kick off"));
        Assert.Empty(game.First(game.Get<IFtueService>().FtueStagesCompleted));
    }

    /// <summary>
    /// The same code "not_saved" must read differently: with isElsewhere false the player is told
    /// that nothing can be saved, with true that the server slipped.
    /// </summary>
    [Theory]
    [InlineData(false, "Nothing can be saved")]
    [InlineData(true, "The server slipped")]
    public void Only_the_disk_of_the_players_own_machine_is_his_to_clear(bool isElsewhere, string words)
    {
        using var game = TestGame.Play(isElsewhere: isElsewhere);
        game.See("Kick off");
        // The notice is given again at each look until its words are there, so the test doesn't
        // hang on the first one being shown.
        game.StepUntil(() =>
        {
            game.Get<IUnableNotice>().Tell(this, "not_saved");
            return game.Shows(words);
        });
    }

    /// <summary>
    /// Both cases end in the same network error, so the game can't tell from the answer whether the
    /// account still exists and has to find out. If it was carried out, the deletion counts as done
    /// and the secrets are gone; if not, it fails and they stay.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_signed_out_before_a_deletion_is_answered_is_forgotten_only_if_it_was_carried_out(bool wasCarriedOut)
    {
        // Filled in once the game exists, as the service that signs out comes from it; the
        // interceptor calls it later, during the deletion.
        Action? signOut = null;
        using var game = TestGame.AtHome(replace: services => services.Intercept<IAuthApi>((name, answer) => name != "DeleteAccount"
            ? answer
            : (wasCarriedOut ? (IObservable<Unit>)answer! : Observable.Return(Unit.Default)).Do(_ =>
            {
                signOut!();
                // An exception thrown inside Do reaches the subscriber as OnError, just like a
                // failed call, and the answer itself is not passed on.
                throw new ClientException(ErrorCodes.NetworkError, "The answer was lost.");
            })));
        signOut = game.Get<IRequestAuthentication>().ClearRefreshToken;

        // Turns the outcome into a value: an answer makes Any yield true, and an error is caught
        // and becomes false.
        var hasSucceeded = game.First(game.Get<IProfileService>().DeleteAccount().Any().Catch(Observable.Return(false)));
        Assert.Equal(wasCarriedOut, hasSucceeded);
        Assert.Equal(wasCarriedOut, game.First(game.Get<ILocalGameDataService>().OnChanged)!.Profiles.Count == 0);
    }

    [Fact]
    public void A_backend_that_comes_back_under_maintenance_says_so()
    {
        using var game = TestGame.Play(_machine.Path, replace: services =>
        {
            // With int.MaxValue failures neither service recovers during the test. The check for
            // updates fails as if the line were dead, and Ping gives the true reason, which is the
            // one the player must read.
            Failing<IAssetDownloadService>.Register(services, "CheckForRequiredUpdates", new IOException("No line."), int.MaxValue);
            Failing<IAuthApi>.Register(services, "Ping", Refusal("generic_maintenance_mode"), int.MaxValue);
        }).Expect("No line.", "generic_maintenance_mode");
        game.See("Mowing the pitch");
    }

    [Fact]
    public void A_token_that_the_backend_will_not_renew_is_told_and_asked_for_again()
    {
        // Failing counts down, so the first renewal is refused and the one after "OK" reaches the
        // real service.
        using var game = TestGame.AtHome(replace: services =>
            Failing<ITokenRefresher>.Register(services, "RefreshToken", Refusal("internal_error"), times: 1)).Expect("internal_error");
        var authentication = game.Get<IRequestAuthentication>();
        // Without an access token the game has to renew it. The single refusal must still be
        // unused here; a renewal on the way home would have spent it.
        authentication.ClearAccessToken();
        game.See("The server slipped");
        game.Tap("OK");
        game.StepUntil(() => game.First(authentication.AuthTokenChanged)?.AccessToken != null, "A new token");
    }

    static RequestException Refusal(string code) => new("Refused") { ErrorCode = code, ResponseStatus = StatusCode.FailedPrecondition };

    static string PlayerOf(TestGame game) => game.First(game.Get<IProfileService>().PlayerId);
}
