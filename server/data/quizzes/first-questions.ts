import { decide, draw, pick, pickPhoto, pickVideo, tick, withPhoto, withVideo, write } from './written-questions';

/** One of each kind. The files are the coach's own, shared with nobody. */
export const setPieces = (fileNamed: (name: string) => number) => [
  withPhoto(
    fileNamed('Corner, near post.svg'),
    pick('Who takes this corner?', 'Hugo', '+Simon', 'Pavel', 'Whoever is nearest'),
  ),
  tick(
    'Which of these restarts are taken without an offside?',
    '+Goal kick',
    '+Throw-in',
    '+Corner kick',
    'Indirect free kick',
  ),
  decide('A goalkeeper may leave the line before a penalty is taken.', false),
  pickPhoto(
    'Which drawing shows our corner to the near post?',
    ['Line-up', fileNamed('Formation.svg')],
    ['+Corner', fileNamed('Corner, near post.svg')],
  ),
  pickVideo(
    'Which exercise do we use before free kicks?',
    ['+Passing in pairs', fileNamed('Passing drill.mp4')],
    ['Running without the ball', fileNamed('Warm-up.mp4')],
  ),
  draw('Draw the wall and where you stand for a free kick from the left.', fileNamed('Home ground.jpg')),
  withVideo(fileNamed('Passing drill.mp4'), write('What do you call out when you come for a cross?')),
];

export const handSignals = () => [
  pick('One arm straight up: what has the referee given?', 'A direct free kick', '+An indirect free kick', 'A corner'),
  pick('The assistant points the flag at the corner.', '+Corner kick', 'Goal kick', 'Throw-in'),
  pick('Both arms point forward, palms up.', 'Penalty', '+Advantage', 'End of the half'),
  pick('The flag is held across the far side of the pitch.', 'Substitution', '+Offside on the far side', 'Goal kick'),
  decide('After an advantage the referee can still show a card.', true),
  pick('The assistant holds the flag with both hands above the head.', '+Substitution', 'Offside', 'Injury'),
  pick('The flag points at the penalty spot.', 'Penalty', '+Nothing: there is no such signal', 'Goal'),
  tick('Which signals come with a whistle?', '+Penalty', '+Direct free kick', 'Throw-in', 'Advantage'),
];

export const lawsOfTheGame = (fileNamed: (name: string) => number) => [
  pick('How long is one half in our age group?', '30 minutes', '35 minutes', '+40 minutes', '45 minutes'),
  tick('Who may speak with the referee about a decision?', '+The captain', 'The goalkeeper', 'Any player on the bench'),
  decide('A throw-in can bring a goal directly.', false),
  pickPhoto(
    'What does the referee check in the dressing room?',
    ['The pitch', fileNamed('Home ground.jpg')],
    ['+The kit', fileNamed('New kit.jpg')],
  ),
  pickVideo(
    'What may substitutes do on the pitch at half-time?',
    ['Play a match', fileNamed('Passing drill.mp4')],
    ['+Warm up', fileNamed('Warm-up.mp4')],
  ),
  write('A defender stops a sure goal by hand. What does the referee do?'),
  write('When is a player who stands offside not punished?'),
  draw('Draw the line that decides about offside.', fileNamed('Home ground.jpg')),
];

export const warmUp = () => [
  pick('How long should the warm-up last?', '10 minutes', '15 minutes', '20 minutes', '30 minutes'),
  tick('Which parts help you most?', 'Running', 'Stretching', 'Passing in pairs', 'Small game', 'Shots on goal'),
  pick('Who should lead it?', 'The coach', 'The captain', 'Somebody else each week'),
  decide('I would like music during the warm-up.'),
  write('What is missing?'),
];

export const standAtCorners = (fileNamed: (name: string) => number) => [
  draw('Draw where you stand at a corner from the right.', fileNamed('Home ground.jpg')),
  pick('Who marks the near post?', '+Right back', 'Left winger', 'Goalkeeper'),
];

export const offside = () => [
  decide('You can be offside in your own half.', false),
  tick('Which parts of the body count?', '+Head', '+Foot', 'Hand', 'Arm'),
  pick('Level with the second-last opponent is …', 'offside', '+onside'),
];

export const safeSport = () => [
  pick('A player tells you in confidence that somebody hurts them. What comes first?', 'Promise silence', '+Listen'),
  decide('Two adults are present whenever a minor is treated.', true),
  tick('Who has to hold a valid certificate?', '+Coaches', '+Physios', '+Drivers of the team bus', 'Players'),
  pick('How often do we renew it?', 'Every year', '+Every two years', 'Never'),
  write('Whom in the club do you call with a concern?'),
];

export const cupRules = () => [
  pick('How many substitutes may come on in a cup match?', 'Three', '+Five', 'Seven'),
  pick('A draw after full time means …', 'a replay', '+penalties', 'extra time'),
  decide('Yellow cards from the league count in the cup.', false),
  pick('Where does the final take place?', '+Harbour Park', 'Riverton', 'Eastbrook'),
];

export const antiDoping = () => [
  decide('You are responsible for whatever is found in your body.', true),
  pick('A doctor prescribes you a medicine. You …', 'take it', '+ask whether it is allowed', 'stop training'),
  tick('Where can you look it up?', '+On the agency’s website', '+With the team’s physio', 'In a forum'),
];

export const seasonGoals = () => [
  pick(
    'What do you want most from this season?',
    'Playing time',
    'A place in the top three',
    'To learn a new position',
  ),
  pick('How often do you train on your own?', 'Never', 'Once a week', 'More often'),
  write('What should we do more of in training?'),
];

export const formation = () => [
  pick('How many midfielders does a 4-3-3 have?', 'Two', '+Three', 'Four'),
  pick('Who closes the half-space when we press on the left?', 'The left back', '+The holding midfielder', 'Nobody'),
  tick('Who moves up when our right back has the ball?', '+Right winger', '+Right midfielder', 'Goalkeeper'),
  decide('After losing the ball we first drop back.', false),
  pick('The centre forward drops deep. Who runs behind?', '+A winger', 'A centre-back', 'The holding midfielder'),
];

export const nutrition = () => [
  pick('When do you eat before a match?', '+Three hours earlier', 'Half an hour earlier', 'Not at all'),
  tick('What belongs in the bottle during a tournament?', '+Water', '+Thinned juice', 'Energy drink'),
  decide('After a hard session the first hour counts for recovery.', true),
  pick('Which snack suits the half-time break?', '+A banana', 'Crisps', 'A burger'),
  pick('How much sleep do you need at your age?', 'Six hours', 'Seven hours', '+Nine hours'),
];

export const firstAid = () => [
  pick(
    'A team-mate has hit their head and feels dizzy.',
    'They play on',
    '+They come off for the day',
    'They rest briefly',
  ),
  tick('What helps a fresh sprain?', '+Rest', '+Ice', '+Compression', 'Massage'),
  decide('Ice goes straight onto the skin.', false),
  pick('The emergency number here is …', '+911', '112', '999'),
];

export const goalkeeping = () => [
  pick('How long may you hold the ball?', 'As long as you like', '+Eight seconds', 'Twenty seconds'),
  decide('You may pick up a back pass played with the head.', true),
  pick('A back pass with the foot, and you catch it. What follows?', 'Penalty', '+Indirect free kick', 'Nothing'),
  tick(
    'When do you come off your line?',
    '+For a through ball that you reach first',
    '+For a cross near goal',
    'Always',
  ),
];

export const travel = () => [
  pick('How was the bus trip to the northern cup?', 'Good', 'All right', 'Too long'),
  pick('Would you rather stay overnight next time?', 'Yes', 'No', 'I don’t mind'),
  write('What did you miss on the way?'),
];

export const fairPlay = () => [
  decide('The ball goes out for an injury. We give it back.', true),
  pick('The referee is wrong, in our favour. You …', 'say nothing', '+say so', 'laugh'),
  tick('After the match we shake hands with …', '+the opponents', '+the referees', 'nobody'),
];

export const matchReport = () => [
  pick('From where did Eastbrook create most chances?', '+From our right', 'From the middle', 'From corners'),
  decide('We won more than half of the headers.', false),
  pick('When were we strongest?', 'In the first ten minutes', '+After the break', 'At the end'),
  write('What would you do differently?'),
];

export const trialDays = () => [
  pick('When do you have to say that you can’t come?', 'On the day', '+24 hours ahead', 'Never'),
  decide('You play for your home club and for the select.', true),
  pick('Who gets to hear about an injury?', '+Coaches and physio', 'Everybody', 'Nobody'),
];
